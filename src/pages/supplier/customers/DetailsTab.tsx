import { PictureRow } from '@/components/site/PictureRow';
import type { Data } from '@/core/answer';
import { stampDate } from '@/core/utils/dates';
import { pictureUrls } from '@/core/utils/images';
import { ids, record, text } from '@/core/utils/read';
import { Card } from '@/kit/Card';
import { Fact, Facts } from '@/kit/lists/Facts';
import type { CustomerDetail, CustomerHead } from '@/services/customers/relations';

type CustomField = NonNullable<CustomerDetail['customize']>[number];

function customValue({ Value = '', InputType, Items, Tips }: CustomField) {
  if (InputType === 'image' || InputType === 'file') {
    const all = pictureUrls(Value);
    return all.length ? <PictureRow size={50} pictures={all} /> : '';
  }
  if (InputType === 'select_business') return Tips || Value;
  if (InputType !== 'select_area' || !Items || Object.keys(Items).length !== 3) return Value;
  return Value.split('-')
    .map((code) => Items[code] ?? '')
    .join('');
}

type Row = [name: string, value: unknown];

/** Texts in two columns, pictures below one another. */
const Section = ({ title, rows, photos = [] }: { title: string; rows: Row[]; photos?: Row[] }) => (
  <Card title={title}>
    <Facts>
      {rows.map(([name, value]) => (
        <Fact key={name} name={name} value={text(value)} />
      ))}
      {photos.map(([name, paths]) => (
        <Fact
          key={name}
          name={name}
          value={ids(paths).length ? <PictureRow size={50} pictures={pictureUrls(paths)} /> : ''}
        />
      ))}
    </Facts>
  </Card>
);

/** Everything that is written down about the customer. */
export function DetailsTab({ head, detail }: { head: CustomerHead; detail: CustomerDetail }) {
  const company: Data = record(detail.company);
  const person: Data = record(detail.individual);
  const fields = detail.customize ?? [];
  const place = [company.zProvince, company.zCity, company.zArea, company.Address].map(text).join('');
  return (
    <>
      <Section
        title="基本信息"
        rows={[
          ['客户编号：', detail.Code],
          ['客户名称：', detail.Name || head.name],
          ['客户等级：', detail.CustomerLevel],
          ['客户类型：', detail.CustomerType],
          ['创建时间：', head.addtime],
          ['推荐人：', head.references],
          ['起订金额：', String(head.minSamount ?? '')],
          ['客户来源：', head.creatorterminal],
          ['是否开票：', Number(head.IsInvoice) === 1 ? '是' : '否'],
          ['订单免运费：', head.Isfreefreight],
          ['最近下单：', head.lastTime],
          ['最近跟进：', head.latestfollowtime],
        ]}
      />
      <Section
        title="公司信息"
        rows={[
          ['营业执照名称：', company.Name],
          ['法人姓名：', company.Corporation],
          ['营业执照号：', company.LicenceNumber],
          ['注册资本：', `${text(company.Capital) || 0}万`],
          ['组织机构代码：', company.OrgCode],
          ['发照时间：', stampDate(company.Established, 'yyyy-MM-dd')],
          ['税务登记证号：', company.TaxNumber],
          ['注册地址：', place],
          ['经营范围：', company.Scope],
          ['营业期限：', `${text(company.Term) || 0}年`],
        ]}
        photos={[
          ['营业执照：', company.LicencePic],
          ['其他图片：', company.OtherPic],
        ]}
      />
      <Section
        title="个人信息"
        rows={[
          ['联系人：', person.Name],
          ['手机号码：', person.Mobile],
          ['邮箱：', person.Email],
          ['微信：', person.Wechat],
          ['QQ：', person.QQ],
          ['身份证号码：', person.CardID],
        ]}
        photos={[
          ['身份证（正面）：', person.Positive],
          ['身份证（反面）：', person.Back],
        ]}
      />
      {fields.length ? (
        <Card title="自定义信息">
          <Facts>
            {fields.map((field, at) => (
              <Fact key={at} name={field.Name} value={customValue(field)} />
            ))}
          </Facts>
        </Card>
      ) : null}
    </>
  );
}
