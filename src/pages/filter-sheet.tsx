import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { isDeepEqual } from '@/core/formats/lists';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { useTheme } from '@/design/theme/use-theme';
import { Sheet, type SheetProps } from '@/design/windows/sheet';

type FilterSheetProps<Values> = Pick<SheetProps, 'visible' | 'onClose' | 'title'> & {
  /** The values that don't filter: "all" for a choice, an empty text for a day. */
  none: Values;
  /** The filters in use. A missing field doesn't filter. */
  values?: Partial<Values>;
  onApply: (values: Values) => void;
  onClear: () => void;
  /** The fields, with the values that the user has chosen but not applied yet. */
  children: (chosen: Values, choose: (changes: Partial<Values>) => void) => ReactNode;
};

/** Filters a list by several fields at once. */
export function FilterSheet<Values extends object>(props: FilterSheetProps<Values>) {
  const { none, values, onApply, onClear, onClose, children, ...sheet } = props;
  const applied: Values = { ...none, ...values };
  // Choices that were not applied are still there at the next opening, unless the filters have changed since.
  const [draft, setDraft] = useState({ chosen: applied, applied });
  if (!isDeepEqual(draft.applied, applied)) setDraft({ chosen: applied, applied });
  const choose = (changes: Partial<Values>) =>
    setDraft((latest) => ({ ...latest, chosen: { ...latest.chosen, ...changes } }));

  const apply = () => {
    onApply(draft.chosen);
    onClose();
  };
  const clear = () => {
    choose(none);
    onClear();
  };

  return (
    <Sheet
      {...sheet}
      onClose={onClose}
      icon="filter-variant"
      footer={
        <PageFooter>
          <View style={styles.buttons}>
            <AppButton mode="outlined" size="lg" onPress={clear}>
              Clear
            </AppButton>
            <AppButton
              mode="contained"
              size="lg"
              fullWidth
              disabled={isDeepEqual(draft.chosen, applied)}
              onPress={apply}
            >
              Apply
            </AppButton>
          </View>
        </PageFooter>
      }
    >
      {children(draft.chosen, choose)}
    </Sheet>
  );
}

interface AppliedFilterProps {
  /** A short text for each filter in use: "Payment: Paid". */
  parts: (string | false)[];
  onClear: () => void;
}

/** Shows the filters in use. */
export function AppliedFilter({ parts, onClear }: AppliedFilterProps) {
  const { colors } = useTheme();
  const shown = parts.filter(Boolean);
  if (shown.length === 0) return null;
  return (
    <View style={styles.applied}>
      <Text variant="bodyMedium" style={[styles.fill, { color: colors.onSurfaceVariant }]}>
        {`Filter: ${shown.join(' | ')}`}
      </Text>
      <AppButton size="sm" variant="error" icon="close" accessibilityLabel="Clear the filter" onPress={onClear}>
        Clear
      </AppButton>
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 12 },
  applied: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  fill: { flex: 1 },
});
