/*
 * Renders a centred card with an icon, a heading, a sentence, an optional element and up to two
 * buttons. Each part has a default or can be left out, so the card also works without props. The
 * icon and the buttons are left to `GlyphOrElement` and `StateActions`, which decide how a name,
 * an element or a missing action is shown.
 */
import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { type StateAction, StateActions } from '@/design/buttons/state-action';
import { type GlyphName, GlyphOrElement } from '@/design/pictures/glyph';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';

interface EmptyStateProps {
  title?: string;
  description?: string;
  /**
   * A name is drawn at 34 in the primary colour. An element is rendered as it is and must bring
   * its own size and colour, fitting the box of 64.
   */
  icon?: GlyphName | ReactElement;
  /**
   * Drawn after `secondaryAction`. With neither of them `StateActions` returns null, so no empty
   * row or extra gap is left at the bottom.
   */
  action?: StateAction;
  secondaryAction?: StateAction;
  /** Between the texts and the buttons. */
  customComponent?: ReactNode;
  /** Has its own margin. */
  isSelfContained?: boolean;
}

/** The card that replaces an empty list. Inside a card, take the `EmptyState` of `empty-message`: only a sentence. */
export function EmptyState(props: EmptyStateProps) {
  // These defaults replace undefined only. An empty string is kept and leaves an empty text in the
  // card.
  const { title = 'Nothing here yet', description = 'Data will appear here when available.' } = props;
  const { colors } = useTheme();
  return (
    <View
      style={[
        styles.card,
        { backgroundColor: colors.surface, borderColor: colors.outlineVariant },
        props.isSelfContained && styles.apart,
      ]}
    >
      <View style={[styles.icon, { backgroundColor: colors.surfaceContainerHighest }]}>
        <GlyphOrElement icon={props.icon ?? 'file-search-outline'} size={34} color={colors.primary} />
      </View>
      <View style={styles.texts}>
        <Text variant="titleMedium" role="heading" style={styles.centred}>
          {title}
        </Text>
        <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
          {description}
        </Text>
      </View>
      {props.customComponent}
      <StateActions action={props.action} secondaryAction={props.secondaryAction} />
    </View>
  );
}

/**
 * The `gap` of the card spaces its parts, so a `customComponent` needs no outer margin and a
 * missing one leaves no hole.
 */
const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    gap: 16,
    paddingHorizontal: 16,
    paddingVertical: 32,
    borderRadius: KELVARO_TOKENS.radius.card,
    borderWidth: 1,
  },
  icon: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 64,
    height: 64,
    borderRadius: KELVARO_TOKENS.radius.icon,
  },
  texts: { alignItems: 'center', gap: 6 },
  centred: { textAlign: 'center' },
  apart: { margin: 16 },
});
