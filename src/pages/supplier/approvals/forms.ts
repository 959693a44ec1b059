import type { Pages } from '@/core/navigation/pages';

interface Named<K> {
  /** Under which name the form keeps the value. */
  key: K;
  title: string;
  required?: boolean;
}

/** What a form asks for. */
export type Field =
  | (Named<'typeIndex' | 'feeType'> & { kind: 'select'; items?: readonly string[] })
  | (Named<'takeTime' | 'startTime' | 'endTime'> & { kind: 'date'; placeholder: string; withTime?: boolean })
  | (Named<'content' | 'city' | 'fileName' | 'roomName'> & { kind: 'text'; placeholder: string })
  | (Named<'reson' | 'content'> & { kind: 'long'; placeholder: string })
  | (Named<'amount' | 'days' | 'number'> & { kind: 'number'; placeholder: string })
  | (Named<'images'> & { kind: 'images' })
  | (Named<'state'> & { kind: 'fixed'; text: string })
  | (Named<'selectBranchs'> & { kind: 'department' });

const EXPENSES = ['差旅费', '交通费', '招待费', '办公费', '通讯费', '推广费', '住宿费', '采购费', '活动费', '其他费用'];
const FEES = ['飞机票', '火车票', '的士费', '住宿费', '餐饮费', '礼品费', '活动费', '通讯费', '补助', '其他'];
const SEALS = ['合同打印', '公章', '合同章', '法人章', '营业执照', '客户许可证', '其他'];

const select = (title: string, items?: readonly string[]): Field => ({
  kind: 'select',
  key: 'typeIndex',
  title,
  items,
});
const date = (key: 'takeTime' | 'startTime' | 'endTime', title: string): Field => ({
  kind: 'date',
  key,
  title,
  placeholder: `请选择${title}`,
});
const long = (key: 'reson' | 'content', title: string, asked = title): Field => ({
  kind: 'long',
  key,
  title,
  placeholder: `请输入${asked}（500字以内）`,
});
const text = (
  key: 'content' | 'city' | 'fileName' | 'roomName',
  title: string,
  placeholder = `请输入${title}`,
): Field => ({
  kind: 'text',
  key,
  title,
  placeholder,
});
const number = (key: 'amount' | 'days' | 'number', title: string): Field => ({
  kind: 'number',
  key,
  title,
  placeholder: `请输入${title}`,
});
const images = (title: string): Field => ({ kind: 'images', key: 'images', title });
const span = [date('startTime', '开始时间'), date('endTime', '结束时间')];
const must = (field: Field): Field => ({ ...field, required: true });
const withTime = (field: Field): Field => (field.kind === 'date' ? { ...field, withTime: true } : field);
const away = (what: string) => [
  long('reson', `${what}事由`),
  text('city', `${what}地点`),
  ...span,
  number('days', `${what}时长`),
  images('附件'),
];

/** The fields of one line of an expense claim. */
export const feeFields: readonly Field[] = [
  { kind: 'select', key: 'feeType', title: '费用类型', items: FEES },
  date('takeTime', '发生时间'),
  number('amount', '费用金额'),
  long('content', '费用说明', '费用明细描述'),
  images('附件'),
];

export interface Form {
  title: string;
  /** One list of fields for each card. */
  cards: readonly (readonly Field[])[];
}

type ApplyRoute = Extract<keyof Pages, `${string}Apply`>;

export const forms = {
  ReimbursementApply: { title: '报销', cards: [[select('报销类型', EXPENSES), long('reson', '报销事由')]] },
  BorrowingApply: {
    title: '借款',
    cards: [
      [
        select('费用类型', EXPENSES),
        long('reson', '申请事由'),
        number('amount', '借款金额'),
        date('takeTime', '发生时间'),
        long('content', '借款说明'),
        images('借款凭证'),
      ],
    ],
  },
  BusinessApply: {
    title: '付款',
    cards: [
      [
        text('content', '商务', '请输入'),
        long('reson', '活动说明'),
        { kind: 'department', key: 'selectBranchs', title: '部门' },
        images('附件'),
      ],
    ],
  },
  ChapterApply: {
    title: '用章',
    cards: [
      [
        select('印章类型', SEALS),
        long('reson', '用章事由'),
        text('fileName', '文件名称'),
        date('takeTime', '用章时间'),
        images('附件'),
      ],
    ],
  },
  LeaveApply: {
    title: '请假',
    cards: [
      [must(select('请假类型'))],
      [
        ...span.map((field) => must(withTime(field))),
        must(number('days', '请假时长')),
        must(long('reson', '请假事由')),
        images('说明附件'),
      ],
    ],
  },
  EvectionApply: { title: '出差', cards: [away('出差')] },
  ErrandsApply: { title: '外出', cards: [away('外出')] },
  OvertimeApply: { title: '加班', cards: [[long('reson', '加班事由'), ...span, number('days', '加班时长')]] },
  SupplementApply: {
    title: '打卡补卡',
    cards: [
      [
        { kind: 'fixed', key: 'state', title: '异常状态', text: '未打卡' },
        date('takeTime', '补卡时间'),
        long('reson', '补卡事由'),
        images('附件'),
      ],
    ],
  },
  ReserveApply: {
    title: '用车',
    cards: [
      [
        text('roomName', '会议室名称'),
        ...span,
        number('number', '参会人数'),
        long('reson', '申请事由'),
        images('附件'),
      ],
    ],
  },
} satisfies Partial<Record<ApplyRoute, Form>>;
