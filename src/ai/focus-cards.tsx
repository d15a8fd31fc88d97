import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface } from '@/design/cards/surface';
import { Glyph } from '@/design/pictures/glyph';
import { SectionTitle } from '@/design/texts/section-title';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import type { FocusCard, InsightScope } from '@/records/insights';
import { buildFocusCardPrompt, openAiChatWithPrompt } from './pending-prompt';

interface FocusCardsProps {
  cards: FocusCard[];
  title?: string;
  subtitle?: string;
  /** A press on a row asks the assistant about it. */
  enableAskAi?: boolean;
  aiScope?: InsightScope;
}

/** Lists what needs attention. */
export function FocusCards(props: FocusCardsProps) {
  const { cards, enableAskAi = false, aiScope = 'store' } = props;
  const { title = 'Focus now', subtitle = 'What needs attention before you dig into the lists.' } = props;
  const { colors } = useTheme();
  const heading = <SectionTitle title={title} subtitle={subtitle} icon="information-outline" />;
  if (!cards.length) {
    return (
      <View style={styles.block}>
        {heading}
        <AppSurface>
          <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
            Everything looks calm right now.
          </Text>
        </AppSurface>
      </View>
    );
  }
  return (
    <AppSurface gap={16}>
      {heading}
      {cards.map((card, index) => (
        <Fragment key={card.code}>
          {index > 0 ? <Divider /> : null}
          <FocusRow card={card} aiScope={enableAskAi ? aiScope : undefined} />
        </Fragment>
      ))}
    </AppSurface>
  );
}

const SEVERITIES: Record<string, 'error' | 'tertiary'> = { critical: 'error', warning: 'tertiary' };

function FocusRow({ card, aiScope }: { card: FocusCard; aiScope?: InsightScope }) {
  const { colors } = useTheme();
  const { title, detail, severity, code } = card;
  const content = (
    <>
      <View style={[styles.icon, { backgroundColor: colors.surfaceVariant }]}>
        <Glyph name="alert-circle-outline" size={20} color={colors[SEVERITIES[severity] ?? 'primary']} />
      </View>
      <View style={styles.texts}>
        <Text variant="titleSmall">{title}</Text>
        <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
          {detail}
        </Text>
      </View>
    </>
  );
  if (!aiScope) return <View style={styles.row}>{content}</View>;
  return (
    <Touchable
      aria-label={`Ask AI about ${title}`}
      onPress={() => openAiChatWithPrompt(buildFocusCardPrompt(card), { focus: code, scope: aiScope })}
      bleed={16}
      style={styles.row}
    >
      {content}
      <View style={styles.ask}>
        <Text variant="labelMedium" style={{ color: colors.primary }}>
          Ask AI
        </Text>
        <Glyph name="chevron-right" size={16} color={colors.primary} />
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  block: { gap: 12 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12, rowGap: 4, minHeight: 44 },
  icon: {
    width: 40,
    height: 40,
    borderRadius: KELVARO_TOKENS.radius.icon,
    alignItems: 'center',
    justifyContent: 'center',
  },
  // "Ask AI" moves below the text where large letters leave no room beside it.
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 120, gap: 2 },
  ask: { flexDirection: 'row', alignItems: 'center', gap: 4, marginLeft: 'auto' },
});
