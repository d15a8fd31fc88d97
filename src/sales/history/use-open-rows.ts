import { useState } from 'react';
import { toggled } from '@/core/formats/lists';

/**
 * Which rows of a list are open: all or none, except for those that were pressed since. The page keeps it, since a list
 * unmounts rows while it scrolls.
 */
export function useOpenRows() {
  const [{ isAllOpen, others }, setRows] = useState({ isAllOpen: false, others: [] as number[] });
  return {
    isAllOpen,
    isOpen: (id: number) => isAllOpen !== others.includes(id),
    toggle: (id: number) => setRows((rows) => ({ ...rows, others: toggled(rows.others, id) })),
    toggleAll: () => setRows((rows) => ({ isAllOpen: !rows.isAllOpen, others: [] })),
  };
}
