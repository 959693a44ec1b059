/** It can still be changed: neither done nor cancelled. */
export const isOpen = (status: unknown): boolean => ![50, -20].includes(Number(status));

/** Between its writing and its end a document waits for its goods. */
export const recycleState = (text = ''): string => (text === '已完成' || text === '已取消' ? text : '待入库');
