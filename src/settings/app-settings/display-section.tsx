import { useAppSettings } from '@/core/display-settings';
import { Card, SectionHeader } from '@/design/cards/settings-section';
import type { Choice } from '@/forms/choice-sheet';
import type { DefaultDateRange, NumberFormat } from '@/records/app-settings';
import { ChoiceRow } from '../choice-row';

const FORMATS: Choice<NumberFormat>[] = [
  { value: 'full', label: 'Full', description: 'Shows complete values, e.g. 12,500.00', icon: 'bar-chart-outline' },
  { value: 'compact', label: 'Compact', description: 'Shows shortened values, e.g. 12.5K', icon: 'bar-chart-outline' },
];

const RANGES: Choice<DefaultDateRange>[] = [
  { value: '7d', label: '7 days', icon: 'calendar-outline' },
  { value: '30d', label: '30 days', icon: 'calendar-outline' },
  { value: '90d', label: '90 days', icon: 'calendar-outline' },
  { value: '365d', label: '12 months', icon: 'calendar-outline' },
];

/** The number format, and the period that Home starts with. */
export function DisplaySection() {
  const { settings, updateSetting } = useAppSettings();
  return (
    <>
      <SectionHeader title="Display" />
      <Card>
        <ChoiceRow
          title="Number Format"
          choices={FORMATS}
          current={settings.number_format}
          onChoose={(format) => updateSetting('number_format', format)}
        />
        <ChoiceRow
          title="Default Date Range"
          choices={RANGES}
          current={settings.default_date_range}
          onChoose={(range) => updateSetting('default_date_range', range)}
          last
        />
      </Card>
    </>
  );
}
