/** A region by name with the regions inside it. */
export interface RegionName {
  name: string;
  children: RegionName[];
}

export interface ParsedAddress {
  name: string;
  mobile: string;
  province: string;
  city: string;
  area: string;
  address: string;
}

// Regions are written with and without their kind: 广东省 and 广东, 深圳市 and 深圳.
const KIND = /(特别行政区|维吾尔自治区|回族自治区|壮族自治区|自治区|自治州|省|市|地区|盟|新区|区|县|旗)$/;
const short = (name: string) => (name.length > 2 ? name.replace(KIND, '') : name);

/** The same regions as the list spells them; the map says 浙江 for 浙江省 and 市辖区 for a municipality's only city. */
export function asListed(regions: RegionName[], [name = '', ...below]: string[]): string[] {
  const only = name === '市辖区' && regions.length === 1 ? regions[0] : undefined;
  const region = regions.find((one) => short(one.name) === short(name)) ?? only;
  return [region?.name ?? name, ...(below.length ? asListed(region?.children ?? [], below) : [])];
}

interface Found {
  region: RegionName;
  /** What stands in the text before and after the name. */
  before: string;
  after: string;
}

function find(regions: RegionName[], text: string): Found | undefined {
  let best: (Found & { at: number }) | undefined;
  for (const region of regions) {
    for (const name of [region.name, short(region.name)]) {
      const at = name.length > 1 ? text.indexOf(name) : -1;
      if (at < 0 || (best && best.at <= at)) continue;
      const after = text.slice(at + name.length).replace(KIND.test(name) ? '' : /^(特别行政区|自治区|省|市|区|县)/, '');
      best = { region, at, before: text.slice(0, at), after };
      break;
    }
  }
  return best;
}

/** Reads a name, a mobile number and an address out of a pasted text; nothing when no region is recognised. */
export function parseAddressText(text: string, provinces: RegionName[]): ParsedAddress | null {
  const mobile = /(?<!\d)(?:\+?86[- ]?)?(1[3-9]\d)[- ]?(\d{4})[- ]?(\d{4})(?!\d)/.exec(text);
  const words = (mobile ? text.replace(mobile[0], ' ') : text)
    .replace(
      /(收货人|收件人|姓名|联系人|联系电话|手机号码|手机号|手机|电话|所在地区|详细地址|收货地址|地址)\s*[:：]/g,
      ' ',
    )
    .split(/[\s,，;；]+/)
    .filter(Boolean);

  // A municipality's city level stands in the regions but never in an address.
  const written = (city: RegionName) => city.name !== '市辖区' && city.name !== '县';
  const cities = provinces.flatMap((province) => province.children);
  for (const [place, word] of words.entries()) {
    const rest = words.slice(place).join('');
    const here = (found?: Found) => (found && found.before.length < word.length ? found : undefined);
    const province = here(find(provinces, rest));
    const next = province
      ? find(province.region.children.filter(written), province.after)
      : here(find(cities.filter(written), rest));
    // Behind its province a city stands at once; further on it is the name of a street.
    const city = province && next?.before ? undefined : next;
    if (!province && !city) continue;

    const home = province?.region ?? provinces.find((one) => city && one.children.includes(city.region));
    const tail = city?.after ?? province?.after ?? '';
    const inside = city ? [city.region] : (home?.children ?? []);
    const district = find(
      inside.flatMap((one) => one.children),
      tail,
    );
    const area = district?.before ? undefined : district;
    const owner = area && inside.find((one) => one.children.includes(area.region));
    const name =
      words.find((other) => other !== word && /^[\u4e00-\u9fa5·A-Za-z]{2,10}$/.test(other)) ?? province?.before;
    const address = (area?.after ?? tail).replace(name ?? '', '');
    return {
      name: name ?? '',
      mobile: mobile ? mobile.slice(1).join('') : '',
      province: home?.name ?? '',
      city: owner?.name ?? city?.region.name ?? '',
      area: area?.region.name ?? '',
      address,
    };
  }
  return null;
}
