import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { call } from '@/core/http/http';
import { getNowTime } from '@/core/utils/dates';
import { regular } from '@/core/utils/validation';
import { cdata } from '@/core/utils/xml';
import type { Customer } from '@/models/customers/customer';
import { operatorName, userToken } from '@/services/identity';

/** What a customer's form writes, without what it only shows. */
export type CustomerInput = Omit<
  Customer,
  'logo' | 'code' | 'passed' | 'clerkId' | 'expandName' | 'typeName' | 'levelName' | 'tagName' | 'selectTagNames'
> & {
  /** Without one, that of a known customer stays. */
  password: string;
};

/** What becomes of a customer who waits for approval. */
export interface Audit {
  /** 1 approved, -1 refused. */
  passed: 1 | -1;
  /** Who looks after the customer from now on; 0 nobody. */
  clerkId?: number;
  reason: string;
}

/** What is wrong with a customer, as the user reads it. */
function fault({ id, name, userName, password }: CustomerInput): string {
  if (!name.trim()) return '请输入客户名称或账号！';
  if (!userName) return '请输入正确的登录账号！';
  if (!regular.isMobile(userName)) return '登录账号,必须为手机号！';
  if (!password && !(id > 0)) return '请输入登录密码！';
  if (password && !regular.matchPwd(password)) return '登录密码必须是6~20位英文、数字或者下划线！';
  return '';
}

/** Every field of the form, with the server's name for it. */
function fieldsOf({ id, ...customer }: CustomerInput): object {
  const fields: { [field in keyof typeof customer]: [name: string, value: string | number] } = {
    name: ['Name', cdata(customer.name).text],
    userName: ['Mobile', customer.userName],
    password: ['Password', customer.password],
    typeId: ['TypeId', customer.typeId],
    levelId: ['LevelId', customer.levelId],
    tagId: ['TagId', customer.tagId],
    selectTagIds: ['WXTagIds', customer.selectTagIds.join(',')],
    province: ['Province', customer.province],
    city: ['City', customer.city],
    area: ['Area', customer.area],
    longitude: ['Longitude', customer.longitude],
    latitude: ['Latitude', customer.latitude],
    address: ['Address', cdata(customer.address).text],
    responsible: ['Responsible', cdata(customer.responsible).text],
    phone: ['Tel', customer.phone],
    status: ['Status', Number(customer.status)],
    invoice: ['IsInvoice', Number(customer.invoice)],
  };
  return { ...Object.fromEntries(Object.values(fields)), Token: userToken(), TerminalId: 2, ...(id > 0 && { Id: id }) };
}

/** The note that the server keeps with a change. */
const remark = (duty: string, what: string) => ({
  Remark: `该客户由${duty}【${operatorName()}】${getNowTime()}${what}`,
});

function send(customer: CustomerInput, more: object, done: Done<unknown>): void {
  call('Supplier.shop.save', { ...fieldsOf(customer), ...more }, done, { version: '2.0' });
}

/** Saves a customer in the name of who brings it: staff with their own number, clerks with that of their account. */
function save(customer: CustomerInput, duty: string, id: number, done: Done<unknown>): void {
  const wrong = fault(customer);
  if (wrong) return done(false, wrong);
  const what = customer.id > 0 ? '修改' : '添加';
  send(customer, { Passed: 1, qr: `${user.fkFlag}_${user.fkId}_${id}`, ...remark(duty, what) }, done);
}

export const customerWrites = {
  /** Adds or changes a customer; with an `audit`, approves or refuses it with what was changed on the form. */
  saveStore(customer: CustomerInput & { audit?: Audit }, done: Done<unknown>): void {
    const { audit } = customer;
    if (!audit) return save(customer, '管理员', user.manager.ManagerId || 0, done);
    const wrong = fault(customer) || (audit.reason ? '' : '请输入审核意见！');
    if (wrong) return done(false, wrong);
    const { passed: Passed, clerkId: ClerkId = 0, reason } = audit;
    const verdict = { Passed, ClerkId, Reason: cdata(reason).text };
    send(customer, { ...verdict, ...remark('管理员', Passed === 1 ? '审核通过' : '审核拒绝') }, done);
  },

  /** Approves or refuses a customer as it stands. Offered to pages still to come: no page of this app calls it. */
  auditStore: (storeId: number, { passed, clerkId = 0, reason }: Audit, done: Done<unknown>): void =>
    call('supplier.shop.audit', { storeId, clerkId, passed, reason, token: userToken() }, done),
};

export const saveClerkStore = (customer: CustomerInput, done: Done<unknown>): void =>
  save(customer, '业务员', user.fkId, done);
