import type { ReactNode } from 'react';
import type { GlyphName } from '@/design/glyph';
import { AppSectionHeader } from '@/design/section-header';
import { AppSurface } from '@/design/surface';
import { SaleStatusChip } from '../timeline/sale-status-chip';

interface RecordCardProps {
  title: string;
  icon: GlyphName;
  status?: string;
  children: ReactNode;
}

export const RecordCard = ({ title, icon, status = '', children }: RecordCardProps) => (
  <AppSurface gap={12}>
    <AppSectionHeader title={title} icon={icon} action={<SaleStatusChip status={status} />} />
    {children}
  </AppSurface>
);
