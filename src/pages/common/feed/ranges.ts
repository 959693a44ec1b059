/** Who may see a post: 0 everybody, 1 staff, 2 customers of some levels, 3 of some types, 4 some customers. */
export type ChosenBy = 2 | 3 | 4;

const TEXTS = ['公开', '仅员工可见', '指定客户等级可见', '指定客户类型可见', '指定客户可见'];

export const rangeText = (scopeType: number): string => TEXTS[scopeType] ?? TEXTS[0];

/** Some customers only. */
export const isChosenBy = (scopeType: number): scopeType is ChosenBy => scopeType >= 2 && scopeType <= 4;
