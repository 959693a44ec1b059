import { expect, it } from 'vitest';
import { REGIONS } from '../../../tenant/places/regions';
import { asListed, type ListedRegion, parseAddressText } from './addressText';

const listed = (parent: number): ListedRegion[] =>
  REGIONS.filter(({ ParentId }) => ParentId === parent).map(({ CodeId, Name }) => ({
    codeId: CodeId,
    name: Name,
    children: listed(CodeId),
  }));
const provinces = listed(0);

it.each([
  ['张三，13812345678，浙江省杭州市西湖区文三路1号1幢101室', '张三 13812345678 浙江省 杭州市 西湖区 文三路1号1幢101室'],
  ['杭州西湖区 文三路1号 李四 138-1234-5678', '李四 13812345678 浙江省 杭州市 西湖区 文三路1号'],
  ['收货人：王五 手机：13912345678 地址：上海市浦东新区张江路9号', '王五 13912345678 上海市 上海市 浦东新区 张江路9号'],
  [
    '收货人: 李小明\n手机号码: 13812345678\n所在地区: 浙江省杭州市余杭区五常街道\n详细地址: 联胜路10号3幢',
    '李小明 13812345678 浙江省 杭州市 余杭区 五常街道联胜路10号3幢',
  ],
  ['杭州临平区南苑街道迎宾路88号 陈老板 18868812345', '陈老板 18868812345 浙江省 杭州市 临平区 南苑街道迎宾路88号'],
  ['13812345678 浙江 杭州 西湖区 文一西路 98号 王芳', '王芳 13812345678 浙江省 杭州市 西湖区 文一西路98号'],
  ['上海浦东新区世纪大道1号 周杰 +86 13812345678', '周杰 13812345678 上海市 上海市 浦东新区 世纪大道1号'],
  ['张三 13812345678\n杭州市西湖区文三路1号', '张三 13812345678 浙江省 杭州市 西湖区 文三路1号'],
  ['寄：宁波市鄞州区钱湖北路1号 收：孙丽 13812345678', '孙丽 13812345678 浙江省 宁波市 鄞州区 钱湖北路1号'],
  ['【地址】慈溪市新城大道99号【收货人】胡蝶【电话】13612345678', '胡蝶 13612345678 浙江省 宁波市 慈溪市 新城大道99号'],
  ['江苏省南京市鼓楼区北京西路5号，刘洋，13812345678', '刘洋 13812345678 江苏省 南京市 鼓楼区 北京西路5号'],
  [
    '姓名：马云飞，电话：13812345678，地址：浙江杭州萧山区市心中路100号',
    '马云飞 13812345678 浙江省 杭州市 萧山区 市心中路100号',
  ],
  [
    '杭州市拱墅区莫干山路 100 号 2 单元 301 室 小王 13812345678',
    '小王 13812345678 浙江省 杭州市 拱墅区 莫干山路100号2单元301室',
  ],
  ['义乌市北苑街道四季路12号 张三丰 13812345678', '张三丰 13812345678 浙江省 金华市 义乌市 北苑街道四季路12号'],
  ['杭州滨江区江南大道3楼, 欧阳娜, 0571-88886666', '欧阳娜 0571-88886666 浙江省 杭州市 滨江区 江南大道3楼'],
  ['伊宁县解放路3号 阿里 13999912345', '阿里 13999912345 新疆维吾尔自治区 伊犁哈萨克自治州 伊宁县 解放路3号'],
  ['钱塘区下沙街道2号大街1号，林溪，13812345678', '林溪 13812345678 浙江省 杭州市 钱塘区 下沙街道2号大街1号'],
  ['上海市长宁路1018号 张三 13812345678', '张三 13812345678 上海市 上海市 长宁区 长宁路1018号'],
  ['廊坊市大厂回族自治县东街5号 张三 13812345678', '张三 13812345678 河北省 廊坊市 大厂回族自治县 东街5号'],
  ['杭州余杭街道山西园路5号 张三 13812345678', '张三 13812345678 浙江省 杭州市 余杭区 余杭街道山西园路5号'],
])('reads %s', async (text, read) => {
  const { name, mobile, province, city, area, address } = (await parseAddressText(text, provinces)) ?? {};
  expect([name, mobile, province, city, area, address].join(' ')).toBe(read);
});

it.each([
  ['普陀区武宁路5号', '上海市', '上海市', '上海市 上海市 普陀区'],
  ['普陀区武宁路5号', '浙江省', '舟山市', '浙江省 舟山市 普陀区'],
  // Two are listed: which one is meant has to be chosen.
  ['普陀区武宁路5号', '浙江省', '杭州市', '  '],
  ['西湖区文三路5号', '', '', '浙江省 杭州市 西湖区'],
])('finds the district of %s near %s%s', async (text, province, city, read) => {
  const found = await parseAddressText(`${text} 张三 13812345678`, provinces, { province, city });
  expect([found?.province, found?.city, found?.area].join(' ')).toBe(read);
});

it('says so when it finds no region', async () => {
  expect(await parseAddressText('赵六 13812345678 幸福路1号', provinces)).toBeNull();
});

const region = (name: string, ...children: (ListedRegion | string)[]): ListedRegion => ({
  codeId: 0,
  name,
  children: children.map((child) => (typeof child === 'string' ? region(child) : child)),
});
const some = [
  region('北京', region('市辖区', '东城区', '朝阳区')),
  region('广东', region('广州市', '天河区'), region('深圳市', '南山区', '福田区')),
  region('新疆', region('伊犁州', '伊宁市', '伊宁县')),
];

it.each([
  ['广东省 深圳 南山区', '广东 深圳市 南山区'],
  ['北京 市辖区 朝阳', '北京 市辖区 朝阳区'],
  ['浙江 杭州 ', '浙江 杭州 '],
  ['新疆 伊犁州 伊宁县', '新疆 伊犁州 伊宁县'],
])('spells %s as the list does', (said, spelled) => {
  expect(asListed(some, said.split(' ')).join(' ')).toBe(spelled);
});
