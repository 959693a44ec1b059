import { PullPicker } from '@/kit/fields/pickers';
import { ListRow } from '@/kit/lists/ListRow';

interface Depot {
  Id: number;
  Name?: string;
  IsDefault?: number;
}

/** The depot that a document names, else the usual one. */
export const depotOf = <D extends Depot>(depots: readonly D[], id = 0): D | undefined =>
  depots.find((one) => one.Id === id) ?? depots.find((one) => one.IsDefault === 1) ?? depots[0];

interface DepotRowProps<D extends Depot> {
  /** "入库仓库". */
  title: string;
  depots: readonly D[];
  depot?: D;
  required?: boolean;
  /** Asks for the depots again: they could not be read. */
  reload?: () => void;
  onChange: (depot: D) => void;
}

/** The depot of a document. */
export function DepotRow<D extends Depot>({ title, depots, depot, required, reload, onChange }: DepotRowProps<D>) {
  const names = depots.map((one) => one.Name ?? '');
  const at = depots.findIndex((one) => one.Id === depot?.Id);
  const choose = () => PullPicker.show(`选择${title}`, names, at, (_, index) => onChange(depots[index]));
  return (
    <ListRow
      title={title}
      required={required}
      detail={depot?.Name}
      placeholder={`请选择${title}`}
      onPress={depots.length ? choose : reload}
    />
  );
}
