import { capitalizeStr } from '@/core/formats/text';
import { Chip2 } from '@/design/texts/chip';
import { statusColorMap } from '../sale-words';

/** The status of a sale or of a record, if it has one. */
export const SaleStatusChip = ({ status }: { status: string }) =>
  status ? <Chip2 size="sm" label={capitalizeStr(status)} themeColor={statusColorMap[status]} /> : null;
