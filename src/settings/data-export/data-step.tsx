import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { dayOf } from '@/core/formats/calendar-day';
import { toggled } from '@/core/formats/lists';
import { formatDateTime } from '@/core/formats/value-formats';
import { ListSection } from '@/design/lists/list-section';
import type { IonGlyphName } from '@/design/pictures/glyph';
import { DateRangePicker } from '@/forms/date-picker';
import { ListInput } from '@/forms/list-input';
import { labelIn } from '@/forms/select-options';
import type { ExportDataType, ExportPeriod, ExportRequest } from '@/records/data-export';
import { ChoiceRow } from '../choice-row';
import { PERIODS, SCOPES } from './choices';

const MEGABYTES_EACH = 8;

interface DataStepProps {
  request: ExportRequest;
  change: (changes: Partial<ExportRequest>) => void;
}

/** Which data the file will hold. */
export function DataStep({ request, change }: DataStepProps) {
  const [isPicking, setIsPicking] = useState(false);
  const { data_types: chosen, filters } = request;
  const { sales_date_range: period, sales_start_date: startDate, sales_end_date: endDate } = filters;
  const narrow = (changes: Partial<typeof filters>) => change({ filters: { ...filters, ...changes } });

  const choosePeriod = (next: ExportPeriod) => {
    if (next === 'custom') setIsPicking(true);
    else narrow({ sales_date_range: next, sales_start_date: undefined, sales_end_date: undefined });
  };
  const ownPeriod = {
    label: `${formatDateTime(startDate)} to ${formatDateTime(endDate)}`,
    description: 'Custom range',
  };
  const periods = PERIODS.map((choice) =>
    choice.value === 'custom' && period === 'custom' ? { ...choice, ...ownPeriod } : choice,
  );
  const periodText = periods.find(({ value }) => value === period)?.label;

  const typeRow = (type: ExportDataType, title: string, leftIcon: IonGlyphName, helperText: string) => (
    <>
      <ListInput
        items={[{ name: type, title, leftIcon, helperText }]}
        data={{ [type]: chosen.includes(type) }}
        onChange={() => change({ data_types: toggled(chosen, type) })}
      />
      {chosen.includes(type) ? <Divider style={styles.afterIcon} /> : null}
    </>
  );

  return (
    <>
      <ListSection title="Sales Data">
        {typeRow(
          'sales',
          'Sales & Transactions',
          'stats-chart-outline',
          `Export ${periodText?.replace('Last', 'last')} of sales data`,
        )}
        {chosen.includes('sales') ? (
          <ChoiceRow
            title="Time Range"
            description={`Current: ${periodText}`}
            heading="Select Time Range"
            choices={periods}
            current={period}
            onChoose={choosePeriod}
            last
          />
        ) : null}
      </ListSection>
      <ListSection title="Inventory Data">
        {typeRow(
          'inventory',
          'Inventory & Products',
          'cube-outline',
          filters.inventory_scope === 'all' ? 'All products' : 'Current store only',
        )}
        {chosen.includes('inventory') ? (
          <ChoiceRow
            title="Scope"
            description={labelIn(SCOPES, filters.inventory_scope)}
            heading="Select Inventory Scope"
            choices={SCOPES}
            current={filters.inventory_scope}
            onChoose={(scope) => narrow({ inventory_scope: scope })}
            last
          />
        ) : null}
      </ListSection>
      <Text variant="bodyMedium">
        {`Estimated size: ${chosen.length ? `~${MEGABYTES_EACH * chosen.length}` : 0} MB`}
      </Text>
      <DateRangePicker
        visible={isPicking}
        onClose={() => setIsPicking(false)}
        title="Custom range"
        latest={dayOf(new Date())}
        value={{ startDate, endDate }}
        onPick={(days) =>
          narrow({ sales_date_range: 'custom', sales_start_date: days.startDate, sales_end_date: days.endDate })
        }
      />
    </>
  );
}

const styles = StyleSheet.create({ afterIcon: { marginLeft: 44 } });
