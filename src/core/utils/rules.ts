export interface Rule {
  pattern: RegExp;
  message: string;
}

const rule = (pattern: RegExp, message = ''): Rule => ({ pattern, message });

/** The named input rules; {0} in a message stands for the field's title. */
export const ValidationRules = {
  mobile: rule(/^0?1[3-9]\d{9}$/, '输入的手机号码,格式不正确'),
  int: rule(/^(0|-?[1-9]\d*)$/, '请输入整数'),
  pwd: rule(/^[A-Za-z\d][\w.]{5,19}$/, '输入的{0},格式不正确(仅字母、数字和下划线)'),
  int_p: rule(/^[1-9]\d*$/, '请输入正整数'),
  url: rule(/^https?:\/\/([\w-]+\.)+[\w-]+[\w\-./?%&=#]*$/),
  userName: rule(/^[\w\-\u4e00-\u9fa5]+$/),
  realName: rule(/^[\w\- \u4e00-\u9fa5]+$/),
  companyName: rule(/^[\w()（）[\]【】\-\u4e00-\u9fa5]+$/, '仅支持中文、英文、数字、括号、下划线和横线'),
  orgCode: rule(/^\d-\d$/),
  businessNo: rule(/^(\d|[\dA-HJ-NP-RTUW-Y]\d[\dA-HJ-NP-RTUW-Y])$/),
  taxPayerId: rule(/^([A-Za-z\d]{15}|[A-Za-z\d]{18}|[A-Za-z\d]{20})$/, '应为15、18或20位字母和数字'),
  bankAccount: rule(/^\d{8,30}$/, '应为8到30位数字'),
  address: rule(/^[\w()（）#\-\s\u4e00-\u9fa5]+$/, '仅支持中文、英文、数字、括号、下划线、横线和#'),
  tel: rule(/^((([0+]\d{2,3}-)?0\d{2,3}-)?\d{7,8}(-\d{3,})?|1[3-9]\d{9})$/, '区号后需加横线，如0571-88001234'),
  email: rule(/^\w+([-.]\w+)*@[A-Za-z\d]+([.-][A-Za-z\d]+)*\.[A-Za-z\d]+$/),
  idCard: rule(/^[1-9](\d{14}|\d{17})$/),
  codeText: rule(/^[A-Za-z\d\-._#/èΦ×%()[\]（）]+$/),
  oddNumber: rule(/^\w+$/),
  date: rule(/^\d{4}([-/.])\d{1,2}\1\d{1,2}$/),
  decimal: rule(/^[+-]?\d*\.\d+$/),
  decimal0: rule(/^([1-9]\d*\.\d*|0\.\d+|\d+)$/),
  decimal1: rule(/^([1-9]\d*\.\d*|0\.\d*[1-9]\d*|[1-9]\d*)$/),
  digits: rule(/^(0|[1-9]\d*)(\.\d{1,4})?$/),
  digits0: rule(/^(0|[1-9]\d*)$/),
  digits1: rule(/^(0|[1-9]\d*)(\.\d)?$/),
  digits2: rule(/^(0|[1-9]\d*)(\.\d{1,2})?$/),
  digits3: rule(/^(0|[1-9]\d*)(\.\d{1,3})?$/),
  digits4: rule(/^(0|[1-9]\d*)(\.\d{1,4})?$/),
  html: rule(/<[^>]+>/),
};

export type RuleName = keyof typeof ValidationRules;
