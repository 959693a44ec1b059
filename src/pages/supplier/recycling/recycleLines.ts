import { num } from '@/core/utils/read';
import type { RetreatDetail } from '@/services/returns/documents';

/** The depot that a document names, else that of its goods. */
export const depotIdOf = ({ Retreat: { depotId }, RetreatItem: items }: RetreatDetail) =>
  depotId || items.find(({ DepotId }) => num(DepotId) > 0)?.DepotId;
