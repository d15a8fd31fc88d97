import type { ReactNode } from 'react';
import { AppSurface } from '@/design/cards/surface';
import type { GlyphName } from '@/design/pictures/glyph';
import { AppSectionHeader } from '@/design/texts/section-header';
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
