import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { fullNameOf } from '@/core/formats/people';
import { AppButton } from '@/design/buttons/button';
import { DecisionButtons } from '@/design/buttons/decision-buttons';
import { AppSurface } from '@/design/cards/surface';
import { Amount } from '@/design/texts/amount';
import { TextLines } from '@/design/texts/text-lines';
import type { Person } from '@/records/person';
import type { Deciding } from './use-approval-decisions';

const requesterName = (person?: Person | null) => person?.full_name || fullNameOf(person) || 'Unknown';

interface ApprovalCardProps {
  title: string;
  amount?: string;
  /** The parts of each line. */
  facts: (string | null | undefined)[][];
  requester?: Person | null;
  note?: string | null;
  deciding: Deciding;
  /** Opens the sale or the expense. */
  openButton: { label: string; onPress: () => void };
}

/** A return or an expense that waits for approval. */
export function ApprovalCard({ title, amount, facts, requester, note, deciding, openButton }: ApprovalCardProps) {
  const lines = facts.map((parts) => parts.filter(Boolean).join(' · '));
  return (
    <AppSurface gap={12}>
      <View style={styles.texts}>
        <View style={styles.heading}>
          <Text variant="titleMedium" style={styles.title}>
            {title}
          </Text>
          {amount ? <Amount variant="titleMedium">{amount}</Amount> : null}
        </View>
        <TextLines lines={[...lines, `Requested by ${requesterName(requester)}`]} />
        {note ? <Text variant="bodyMedium">{note}</Text> : null}
      </View>
      <DecisionButtons choices={['approve', 'reject']} about={title} {...deciding}>
        <AppButton accessibilityLabel={`${openButton.label}: ${title}`} onPress={openButton.onPress}>
          {openButton.label}
        </AppButton>
      </DecisionButtons>
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  texts: { gap: 2 },
  heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 12 },
  // With less room the amount moves to the next line.
  title: { flexGrow: 1, flexShrink: 1, flexBasis: 140 },
});
