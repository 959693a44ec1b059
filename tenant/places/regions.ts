/** Provinces, cities and districts around the wholesaler: "province:city=district district,city=…". */
const SOURCE = `330000浙江省:330100杭州市=上城区2 拱墅区5 西湖区6 滨江区8 萧山区9 余杭区10 富阳区11 临安区12 临平区13 钱塘区14 桐庐县22 淳安县27 建德市82,330200宁波市=海曙区3 江北区5 北仑区6 镇海区11 鄞州区12 奉化区13 余姚市81 慈溪市82,330300温州市=鹿城区2 龙湾区3 瓯海区4 乐清市82,330400嘉兴市=南湖区2 秀洲区11 海宁市81 桐乡市83,330500湖州市=吴兴区2 南浔区3 德清县21 安吉县23,330600绍兴市=越城区2 柯桥区3 上虞区4 诸暨市81,330700金华市=婺城区2 金东区3 义乌市82 东阳市83,330800衢州市=柯城区2 衢江区3,330900舟山市=定海区2 普陀区3,331000台州市=椒江区2 黄岩区3 路桥区4 温岭市81,331100丽水市=莲都区2 龙泉市81
310000上海市:310100上海市=黄浦区1 徐汇区4 长宁区5 静安区6 普陀区7 虹口区9 杨浦区10 闵行区12 宝山区13 嘉定区14 浦东新区15 松江区17 青浦区18
320000江苏省:320100南京市=玄武区2 秦淮区4 建邺区5 鼓楼区6 栖霞区13 江宁区15,320200无锡市=锡山区5 惠山区6 滨湖区11 梁溪区13,320500苏州市=虎丘区5 吴中区6 相城区7 姑苏区8 吴江区9 昆山市83,320400常州市=天宁区2 钟楼区4 新北区11
340000安徽省:340100合肥市=瑶海区2 庐阳区3 蜀山区4 包河区11,341000黄山市=屯溪区2 徽州区4`;

export interface Region {
  CodeId: number;
  ParentId: number;
  Name: string;
  Layer: 1 | 2 | 3;
}

const named = (text: string) => {
  const [, code = '', name = ''] = /^(\d+)(.+)$/.exec(text) ?? [];
  return { CodeId: Number(code), Name: name };
};

export const REGIONS: Region[] = SOURCE.split('\n').flatMap((line) => {
  const [province = '', cities = ''] = line.split(':');
  const top = named(province);
  const below = cities.split(',').flatMap((text): Region[] => {
    const [name = '', districts = ''] = text.split('=');
    const city = named(name);
    const rows = districts.split(' ').map((district): Region => {
      const [, label = '', number = ''] = /^(\D+)(\d+)$/.exec(district) ?? [];
      return { CodeId: city.CodeId + Number(number), ParentId: city.CodeId, Name: label, Layer: 3 };
    });
    return [{ ...city, ParentId: top.CodeId, Layer: 2 }, ...rows];
  });
  return [{ ...top, ParentId: 0, Layer: 1 }, ...below];
});
