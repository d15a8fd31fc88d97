import { toggled } from '@/core/formats/lists';
import type { SaleItem } from '@/records/sale';
import { ReturnLine } from '../returns/return-line';
import type { ReturnEntry } from '../returns/return-rules';
import { type ChangeEntries, entryOf } from './exchange-entries';

interface ReturnCardProps {
  item: SaleItem;
  ticked: ReadonlySet<number>;
  said?: ReturnEntry;
  change: ChangeEntries;
}

export function ReturnCard({ item, ticked, said, change }: ReturnCardProps) {
  const say = (words: Partial<ReturnEntry>) =>
    change(({ returns }) => ({ returns: { ...returns, [item.id]: { ...entryOf(item, returns[item.id]), ...words } } }));
  const toggle = () => change((now) => ({ ticked: new Set(toggled([...now.ticked], item.id)) }));
  return <ReturnLine item={item} ticked={ticked} entry={entryOf(item, said)} onToggle={toggle} onChange={say} />;
}
