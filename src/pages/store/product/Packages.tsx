import { useWindowDimensions } from 'react-native';
import { PackageSale } from '@/components/cart/PackageSale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { addUp } from '@/core/utils/numbers';
import { CustomCarousel } from '@/kit/pictures/CustomCarousel';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { PackageDetail } from '@/services/cart/packageSale';
import type { DetailData } from './detailData';
import { Entry, Section } from './parts';

const HEIGHT = 230;

/** What the card of a package tells: every goods counts, or the first of each product where the buyer chooses. */
function figuresOf({ Mode, ProductList = [] }: PackageDetail) {
  const rows = ProductList.flatMap(({ DefaultPic, GoodsList = [] }) =>
    (Mode === 1 ? GoodsList : GoodsList.slice(0, 1)).map((goods) => ({
      ...goods,
      DefaultPic: (Mode === 1 && goods.DefaultPic) || DefaultPic,
    })),
  );
  const sum = (of: 'OriginalTotal' | 'PackedSaleTotal') => addUp(rows, (row) => row[of] ?? 0);
  return {
    OriginalPrice: sum('OriginalTotal'),
    PackedSalePrice: sum('PackedSaleTotal'),
    Species: Mode === 1 ? rows.length : ProductList.length,
    Top3Goods: rows,
  };
}

const open = (packageList: PackageDetail[]) => NavigateHelper.navigate('PackageSaleDetail', { packageList });

/** The packages that the product is part of. */
export function Packages({ data }: { data: DetailData }) {
  const { packedSales, digits, isGroup } = data;
  const width = useWindowDimensions().width - 2 * theme.cardGap;
  if (isGroup || !packedSales.length) return null;
  return (
    <Section>
      <Entry title="优惠套餐" note={`${packedSales.length}个套餐`} onPress={() => open(packedSales)} />
      <CustomCarousel
        datas={packedSales}
        control={packedSales.length > 1}
        loop
        autoplay
        sliderWidth={width}
        sliderHeight={HEIGHT}
        renderItem={({ item }) => (
          <Touch role="link" onPress={() => open([item])} style={{ width, height: HEIGHT }}>
            <PackageSale {...item} {...figuresOf(item)} priceDigits={digits.priceDigits} />
          </Touch>
        )}
      />
    </Section>
  );
}
