import dayjs from 'dayjs';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { formatDateTime } from '@/core/formats/value-formats';
import { AppButton } from '@/design/buttons/button';
import { IconButton } from '@/design/buttons/icon-button';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import { DatePicker, type DayLimits } from '@/forms/date-picker';
import { FieldFrame } from '@/forms/field-frame';
import type { FieldBuilders } from '@/forms/use-app-form';

type Days = { mfg_date?: string; expiry_date?: string };

const inYears = (years: number) => dayjs().add(years, 'year').format('YYYY-MM-DD');

/** The manufacture and expiry dates of a batch. */
export function ShelfLife<Values extends Days>({ f }: { f: Pick<FieldBuilders<Values>, 'raw'> }) {
  const { colors } = useTheme();
  const made = f.raw<string>('mfg_date');
  const expires = f.raw<string>('expiry_date', {
    validate: (day, { mfg_date }) =>
      !(day && mfg_date && day < mfg_date) || 'Expiry date cannot be before the manufacture date',
  });

  return (
    <AppSurface gap={16}>
      <AppSectionHeader title="Stock Shelf Life Cycle" />
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        You can track your stock shelf life cycle by setting the manufacture and expiry dates. This will help you manage
        your stock and avoid stockouts. You will be alerted when the stock is about to expire.
      </Text>
      <DayButton
        name="Manufacture Date"
        day={made.value}
        onChange={made.onChange}
        earliest={inYears(-5)}
        latest={inYears(0)}
      />
      <FieldFrame error={expires.error} errorMessage={expires.errorMessage}>
        <DayButton
          name="Expiry Date"
          day={expires.value}
          onChange={expires.onChange}
          earliest={inYears(0)}
          latest={inYears(5)}
        />
      </FieldFrame>
    </AppSurface>
  );
}

type DayButtonProps = DayLimits & { name: string; day?: string; onChange: (day: string) => void };

function DayButton({ name, day, onChange, ...limits }: DayButtonProps) {
  const [isPicking, setIsPicking] = useState(false);
  return (
    <View style={styles.row}>
      <AppButton mode="tonal" fullWidth onPress={() => setIsPicking(true)}>
        {day ? `${name}: ${formatDateTime(day)}` : `Set ${name}`}
      </AppButton>
      {day ? <IconButton icon="close" accessibilityLabel={`Clear ${name}`} onPress={() => onChange('')} /> : null}
      <DatePicker
        {...limits}
        visible={isPicking}
        onClose={() => setIsPicking(false)}
        title={`Select ${name}`}
        value={day}
        onPick={onChange}
      />
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'center', gap: 4 } });
