import { toggled } from '@/core/formats/lists';
import type { SaleItem } from '@/records/sale';
import { ReturnLine } from '../returns/return-line';
import type { ReturnEntry } from '../returns/return-rules';
import { type ChangeEntries, entryOf } from './exchange-entries';

interface ReturnCardProps {
  item: SaleItem;
  ticked: ReadonlySet<number>;
  entry?: ReturnEntry;
  change: ChangeEntries;
}

export function ReturnCard({ item, ticked, entry, change }: ReturnCardProps) {
  const update = (changes: Partial<ReturnEntry>) =>
    change(({ returns }) => ({
      returns: { ...returns, [item.id]: { ...entryOf(item, returns[item.id]), ...changes } },
    }));
  const toggle = () => change((now) => ({ ticked: new Set(toggled([...now.ticked], item.id)) }));
  return <ReturnLine item={item} ticked={ticked} entry={entryOf(item, entry)} onToggle={toggle} onChange={update} />;
}
