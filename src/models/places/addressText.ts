/** A region by name with the regions inside it. */
export interface RegionName {
  name: string;
  children: RegionName[];
}

/** A region as the server lists it. */
export interface ListedRegion extends RegionName {
  codeId: number;
  children: ListedRegion[];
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
  // 伊宁县 lies beside 伊宁市: the whole name comes first.
  const region =
    regions.find((one) => one.name === name) ?? regions.find((one) => short(one.name) === short(name)) ?? only;
  return [region?.name ?? name, ...(below.length ? asListed(region?.children ?? [], below) : [])];
}

type Parser = typeof import('address-parse');

/** The parser knows the regions of 2021: those that have come since are written into its list. */
function teach({ AREA, ParseAddress }: Parser, provinces: ListedRegion[]): void {
  const districts = provinces.flatMap((province) => province.children).flatMap((city) => city.children);
  const missing = districts.filter(({ codeId }) => codeId && !AREA.area_list[codeId]);
  if (!missing.length) return;
  for (const { codeId, name } of missing) AREA.area_list[codeId] = name;
  ParseAddress.ParseArea.constructor.init();
}

/** The regions of a code from the server's list, by its spelling. */
function byCode(provinces: ListedRegion[], code: string): string[] | undefined {
  const at = (regions: ListedRegion[], digits: number) =>
    regions.find(({ codeId }) => String(codeId) === code.slice(0, digits).padEnd(6, '0'));
  const province = at(provinces, 2);
  const area = province?.children.flatMap((city) => city.children).find(({ codeId }) => String(codeId) === code);
  const city = area ? province?.children.find((one) => one.children.includes(area)) : at(province?.children ?? [], 4);
  return province && [province.name, city?.name ?? '', area?.name ?? ''];
}

/** Where districts of this name lie: 西湖区 in 杭州 and in 南昌. */
const placesOf = (provinces: ListedRegion[], area: string): string[][] =>
  provinces.flatMap((province) =>
    province.children
      .filter(({ children }) => children.some(({ name }) => name === area))
      .map((city) => [province.name, city.name, area]),
  );

const LABELS =
  /【?(收货人|收件人|收货地址|姓名|联系人|联系电话|手机号码|手机号|手机|电话|所在地区|详细地址|地址|[寄收])\s*[:：】]/g;

/**
 * Reads a name, a mobile number and an address out of a pasted text; nothing when no region is recognised. Who leaves
 * out the city means the one that he is `near`.
 */
export async function parseAddressText(
  text: string,
  provinces: ListedRegion[],
  near: Partial<ParsedAddress> = {},
): Promise<ParsedAddress | null> {
  // 110 KB, mostly names of regions: only who pastes an address loads them.
  const parser = await import('address-parse');
  teach(parser, provinces);
  // iPhones before iOS 16.4 can't read a script with a look behind ("(?<") in it at all.
  const mobile = /(^|\D)(?:\+?86[- ]?)?(1[3-9]\d)[- ]?(\d{4})[- ]?(\d{4})(?!\d)/.exec(text);
  const words = (mobile ? text.replace(mobile[0], `${mobile[1]} , `) : text)
    .replace(LABELS, ' ')
    // A house number belongs to its street, however it is spaced: the shortest word would pass for the name.
    .replace(/([\u4e00-\u9fa5]) +(?=\d)/g, '$1')
    .replace(/(\d) +(?=[号弄幢栋座楼层室单])/g, '$1');
  const [found] = parser.default.parse(words);
  if (!found?.province) return null;
  const { province, city, area, code, name, details } = found;
  // Without a city the parser takes the last district of that name in the country.
  const isNamed = [province, city].some((region) => words.includes(short(region)));
  const places = isNamed ? [] : placesOf(provinces, area);
  const own = places.find((place) => place[0] === near.province && place[1] === near.city);
  const place = own ?? (places.length > 1 ? [] : places[0]);
  const [provinceName = '', cityName = '', areaName = ''] =
    place ?? byCode(provinces, code) ?? asListed(provinces, [province, city, area]);
  // The parser takes 长宁 out of 长宁路, as a region is named like it.
  const street = short(area || city) + details;
  const isCut = /^.?[路街道巷弄]/.test(details) && !words.includes(area || city) && words.includes(street.slice(0, 4));
  return {
    name,
    mobile: mobile ? mobile.slice(2).join('') : found.phone,
    province: provinceName,
    city: cityName,
    area: areaName,
    address: (isCut ? street : details).replace(/\s+/g, ''),
  };
}
