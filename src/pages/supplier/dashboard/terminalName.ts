const terminals = new Map([
  [1, '移动商城'],
  [2, 'APP商城'],
  [3, '微信商城'],
  [5, '微信小程序'],
]);

/** Where a customer looked at the mall; older rows name no terminal. */
export const terminalName = (id?: number | string): string => terminals.get(Number(id || 1)) ?? '浏览器';
