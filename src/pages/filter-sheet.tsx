import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { isSame } from '@/core/formats/lists';
import { AppButton } from '@/design/button';
import { PageFooter } from '@/design/page-footer';
import { Sheet, type SheetProps } from '@/design/sheet';
import { useTheme } from '@/design/theme/use-theme';

type FilterSheetProps<Values> = Pick<SheetProps, 'visible' | 'onClose' | 'title'> & {
  /** The values that narrow nothing: "all" for a choice, an empty text for a day. */
  none: Values;
  /** What is applied now; a field that is absent narrows nothing. */
  values?: Partial<Values>;
  onApply: (values: Values) => void;
  onClear: () => void;
  /** The fields, showing what is chosen but not applied yet. */
  children: (chosen: Values, choose: (changes: Partial<Values>) => void) => ReactNode;
};

/** Narrows a list by several fields at once. */
export function FilterSheet<Values extends object>(props: FilterSheetProps<Values>) {
  const { none, values, onApply, onClear, onClose, children, ...sheet } = props;
  const applied: Values = { ...none, ...values };
  // What was chosen but not applied stays for the next opening, until something else is applied.
  const [draft, setDraft] = useState({ values: applied, over: applied });
  if (!isSame(draft.over, applied)) setDraft({ values: applied, over: applied });
  const choose = (changes: Partial<Values>) =>
    setDraft((latest) => ({ ...latest, values: { ...latest.values, ...changes } }));

  const apply = () => {
    onApply(draft.values);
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
            <AppButton mode="contained" size="lg" fullWidth disabled={isSame(draft.values, applied)} onPress={apply}>
              Apply
            </AppButton>
          </View>
        </PageFooter>
      }
    >
      {children(draft.values, choose)}
    </Sheet>
  );
}

interface AppliedFilterProps {
  /** A few words for each field that narrows: "Payment: Paid". */
  parts: (string | false)[];
  onClear: () => void;
}

/** Says what the sheet has narrowed; nothing where it narrows nothing. */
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
