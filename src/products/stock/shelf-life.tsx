import dayjs from 'dayjs';
import { Text } from 'react-native-paper';
import { AppSectionHeader } from '@/design/section-header';
import { AppSurface } from '@/design/surface';
import { useTheme } from '@/design/theme/use-theme';
import { DateField } from '@/forms/date-field';
import type { FieldBuilders } from '@/forms/use-app-form';

type Days = { mfg_date?: string; expiry_date?: string };

const inYears = (years: number) => dayjs().add(years, 'year').format('YYYY-MM-DD');

/** The manufacture and expiry dates of a batch. */
export function ShelfLife<Values extends Days>({ f }: { f: Pick<FieldBuilders<Values>, 'day'> }) {
  const { colors } = useTheme();
  const made = { earliest: inYears(-5), latest: inYears(0) };
  const expires = { earliest: inYears(0), latest: inYears(5) };
  const isWithin = (day: string, { earliest, latest }: typeof made) => !day || (day >= earliest && day <= latest);

  return (
    <AppSurface gap={16}>
      <AppSectionHeader title="Stock Shelf Life Cycle" />
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        You can track your stock shelf life cycle by setting the manufacture and expiry dates. This will help you manage
        your stock and avoid stockouts. You will be alerted when the stock is about to expire.
      </Text>
      <DateField
        {...f.day('mfg_date', { label: 'Manufacture date', validate: (day) => isWithin(day, made) })}
        {...made}
      />
      <DateField
        {...f.day('expiry_date', {
          label: 'Expiry date',
          validate: (day, { mfg_date }) => {
            if (day && mfg_date && day < mfg_date) return 'Expiry date cannot be before the manufacture date';
            return isWithin(day, expires);
          },
        })}
        {...expires}
      />
    </AppSurface>
  );
}
