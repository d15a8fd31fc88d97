import { Chip2 } from '@/design/chip';
import type { SupplierProfile } from '@/records/supplier';

export const VerifiedChip = ({ status }: { status: SupplierProfile['verification_status'] }) =>
  status === 'verified' ? <Chip2 size="sm" label="Verified" themeColor="successContainer" /> : null;
