import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import type { AskedItems } from '@/kit/fields/pickers';

interface Depot {
  Id: number;
  Name?: string;
  IsDefault?: number;
}

/** The document's depot, or the default one for a new document. If it has been closed, the user has to choose. */
export const depotOf = <D extends Depot>(depots: readonly D[] = [], id = 0): D | undefined =>
  id ? depots.find((one) => one.Id === id) : (depots.find((one) => one.IsDefault === 1) ?? depots[0]);

interface DepotRowProps<D extends Depot> {
  /** "入库仓库". */
  title: string;
  depots?: readonly D[];
  depot?: D;
  required?: boolean;
  /** Where the depots come from. */
  asked?: AskedItems;
  onChange: (depot: D) => void;
}

/** The depot of a document. */
export const DepotRow = <D extends Depot>({ title, depots = [], depot, onChange, ...row }: DepotRowProps<D>) => (
  <ChoiceRow
    {...row}
    title={title}
    placeholder={`请选择${title}`}
    items={depots.map((one) => one.Name ?? '')}
    index={depots.findIndex((one) => one.Id === depot?.Id)}
    onSelected={(at) => onChange(depots[at])}
  />
);
