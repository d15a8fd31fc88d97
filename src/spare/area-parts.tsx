import type { ReactElement } from 'react';
import { REFER_HEADER } from '@/affiliate/refer-kit';
import { type Metric, MetricGrid } from '@/design/cards/metric-grid';
import { PageHeader } from '@/design/page/page-header';
import { Chip } from '@/design/texts/chip';
import { useWalletHeader } from '@/wallet/wallet-kit';

export { Card as WalletCard, SectionHeader as WalletSectionHeader } from '@/design/cards/settings-section';

export const MetricRow = ({ items }: { items: Metric[] }) => <MetricGrid inPairs metrics={items} />;

export const WalletAppBar = ({ title }: { title: string }) => <PageHeader {...useWalletHeader()} title={title} />;

interface FilterChipProps {
  label: string;
  selected: boolean;
  onPress: () => void;
}

export const FilterChip = ({ label, ...chip }: FilterChipProps) => <Chip {...chip}>{label}</Chip>;

interface ReferAppBarProps {
  title: string;
  /** Shown at the right end. */
  right?: ReactElement;
  hideBack?: boolean;
}

export const ReferAppBar = ({ title, right, hideBack }: ReferAppBarProps) => (
  <PageHeader {...REFER_HEADER} title={title} noBack={hideBack} actions={[right]} />
);
