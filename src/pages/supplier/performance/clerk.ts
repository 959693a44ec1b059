import { user } from '@/core/context/account';
import { num } from '@/core/utils/read';

/** Whose figures a page shows. Who opens it for himself sends his firm, and the server knows him by his login. */
export const clerkIn = ({ clerkId }: { clerkId?: number }): number => num(clerkId) || user.fkId;
