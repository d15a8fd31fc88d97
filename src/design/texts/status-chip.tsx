import { capitalizeStr } from '@/core/formats/text';
import { Chip2, type Chip2Props } from './chip';

interface StatusChipProps {
  status?: string | null;
  /** The colour of each status. Unknown ones are neutral. */
  map: Partial<Record<string, Chip2Props['themeColor']>>;
}

/** The status of a record, in the colour that its feature gives it: `{ paid: 'success' }`. */
export const StatusChip = ({ status, map }: StatusChipProps) => (
  <Chip2 size="xs" label={capitalizeStr(status ?? '')} themeColor={map[status ?? ''] || 'secondaryContainer'} />
);
