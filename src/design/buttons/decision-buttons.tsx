import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { capitalizeStr } from '@/core/formats/text';
import { AppButton } from './button';

interface DecisionButtonsProps<Decision extends string> {
  /** The labels' verbs, such as "approve" and "reject". */
  choices: readonly [yes: Decision, no: Decision];
  /** The item's name for screen readers, which read each button by itself. */
  about: string;
  /** A decision on some item of the list is running. */
  isBusy: boolean;
  /** Disables the positive button, for instance while a required field is empty. */
  isIncomplete?: boolean;
  /** The running decision on this item. */
  running?: string;
  decide: (decision: Decision) => void;
  size?: ComponentProps<typeof AppButton>['size'];
  /** Further buttons after these. */
  children?: ReactNode;
}

/** Buttons that approve or reject a person or a payment. Pass the result of `useDecisions` for the item. */
export function DecisionButtons<Decision extends string>(props: DecisionButtonsProps<Decision>) {
  const { choices, about, isBusy, isIncomplete = false, running, decide, size, children } = props;
  return (
    <View style={styles.row}>
      {choices.map((choice, index) => (
        <AppButton
          key={choice}
          size={size}
          mode={index === 0 ? 'contained' : 'outlined'}
          loading={running === choice}
          disabled={isBusy || (isIncomplete && index === 0)}
          accessibilityLabel={`${capitalizeStr(choice)} ${about}`}
          onPress={() => decide(choice)}
        >
          {capitalizeStr(choice)}
        </AppButton>
      ))}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
