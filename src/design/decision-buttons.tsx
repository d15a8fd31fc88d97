import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { capitalizeStr } from '@/core/formats/text';
import { AppButton } from './button';

interface DecisionButtonsProps<Decision extends string> {
  /** The yes and the no, as "approve" and "reject". */
  choices: readonly [yes: Decision, no: Decision];
  /** Names the item for screen readers, which read the buttons one by one. */
  about: string;
  /** Some decision of the list is under way. */
  isBusy: boolean;
  /** What a yes needs is still missing, as the page says. */
  isIncomplete?: boolean;
  /** The one on this, if it is. */
  running?: string;
  decide: (decision: Decision) => void;
  size?: ComponentProps<typeof AppButton>['size'];
  /** Other buttons, after these. */
  children?: ReactNode;
}

/** Yes or no to people and money. What `useDecisions` gives for an item fits in. */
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
