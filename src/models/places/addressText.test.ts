import { expect, it } from 'vitest';
import { asListed, parseAddressText, type RegionName } from './addressText';

const region = (name: string, ...children: (RegionName | string)[]): RegionName => ({
  name,
  children: children.map((child) => (typeof child === 'string' ? region(child) : child)),
});
const provinces = [
  region('北京', region('市辖区', '东城区', '朝阳区')),
  region('广东', region('广州市', '天河区'), region('深圳市', '南山区', '福田区')),
];

it.each([
  [
    '张三，13812345678，广东省深圳市南山区科技园南路8号',
    ['张三', '13812345678', '广东', '深圳市', '南山区', '科技园南路8号'],
  ],
  [
    '广东深圳福田区 福华路1号2栋 李四 138-1234-5678',
    ['李四', '13812345678', '广东', '深圳市', '福田区', '福华路1号2栋'],
  ],
  [
    '收货人：王五 手机：13912345678 地址：北京市朝阳区建国路9号',
    ['王五', '13912345678', '北京', '市辖区', '朝阳区', '建国路9号'],
  ],
  ['深圳市南山区 学府路3号', ['', '', '广东', '深圳市', '南山区', '学府路3号']],
])('reads %s', (text, [name, mobile, province, city, area, address]) => {
  expect(parseAddressText(text, provinces)).toEqual({ name, mobile, province, city, area, address });
});

it('says so when it finds no region', () => {
  expect(parseAddressText('赵六 13812345678 幸福路1号', provinces)).toBeNull();
});

it.each([
  [
    ['广东省', '深圳', '南山区'],
    ['广东', '深圳市', '南山区'],
  ],
  [
    ['北京', '市辖区', '朝阳'],
    ['北京', '市辖区', '朝阳区'],
  ],
  [
    ['浙江', '杭州', ''],
    ['浙江', '杭州', ''],
  ],
])('spells %s as the list does', (said, listed) => {
  expect(asListed(provinces, said)).toEqual(listed);
});
