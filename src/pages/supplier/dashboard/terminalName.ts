import { parseTerminal } from '@/core/utils/common';

/** Where a customer looked at the mall; older rows name no terminal. */
export const terminalName = (id?: number | string): string => (id ? parseTerminal(id) : '移动商城');
