import { capitalizeStr } from '@/core/formats/text';
import { Chip2 } from '@/design/chip';
import { statusColorMap } from '../sale-words';

/** The state of a sale or of one of its records. One without a state has no chip. */
export const SaleStatusChip = ({ status }: { status: string }) =>
  status ? <Chip2 size="sm" label={capitalizeStr(status)} themeColor={statusColorMap[status]} /> : null;
