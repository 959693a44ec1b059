import { num } from '@/core/utils/read';
import type { RetreatDetail } from '@/services/returns/documents';

/** The depot of a document, else that of its goods. */
export function depotOf({ Retreat: { depotId }, RetreatItem: items, ToStorage: depots }: RetreatDetail) {
  const id = depotId || items.find(({ DepotId }) => num(DepotId) > 0)?.DepotId;
  return depots.find((depot) => depot.Id === id);
}
