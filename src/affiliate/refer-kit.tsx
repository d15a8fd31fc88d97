import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { aliasDate } from '@/core/formats/dates';
import { Glyph, type GlyphName } from '@/design/glyph';
import { AppSurface } from '@/design/surface';
import { useTheme } from '@/design/theme/use-theme';
import { Touchable } from '@/design/touchable';

// What every page of the affiliate area is made of.

const MEDALS = { bronze: '#CD7F32', silver: '#A8A9AD', gold: '#D4AF37' };

export type Medal = keyof typeof MEDALS;

export const formatWhen = (time?: string | null) => (time ? aliasDate(time) : '—');

export const ReferCard = ({ children }: { children?: ReactNode }) => (
  <AppSurface radius={16} padding={{ horizontal: 16 }}>
    {children}
  </AppSurface>
);

export function ReferSectionHeader({ title }: { title: string }) {
  const { colors } = useTheme();
  return (
    <Text variant="labelMedium" role="heading" style={[styles.sectionHeader, { color: colors.primary }]}>
      {title}
    </Text>
  );
}

export function EmptyState({ message }: { message: string }) {
  const { colors } = useTheme();
  return (
    <Text variant="bodyMedium" style={[styles.empty, { color: colors.textSecondary }]}>
      {message}
    </Text>
  );
}

export function StatTile({ label, value }: { label: string; value: string | number }) {
  const { colors } = useTheme();
  return (
    <View style={styles.stat}>
      <Text variant="bodySmall" style={{ color: colors.textSecondary }}>
        {label}
      </Text>
      <Text variant="titleMedium" style={styles.bold}>
        {value}
      </Text>
    </View>
  );
}

interface QuickActionProps {
  label: string;
  icon: GlyphName;
  onPress: () => void;
}

export function QuickAction({ label, icon, onPress }: QuickActionProps) {
  const { colors } = useTheme();
  return (
    <Touchable onPress={onPress} style={[styles.action, { backgroundColor: colors.elevation.level4 }]}>
      <Glyph name={icon} size={24} color={colors.primary} />
      <Text variant="labelMedium" style={styles.actionLabel}>
        {label}
      </Text>
    </Touchable>
  );
}

function useHairline(last = false) {
  const { colors } = useTheme();
  return last ? null : { borderBottomWidth: StyleSheet.hairlineWidth, borderColor: colors.outlineVariant };
}

interface DetailRowProps {
  label: string;
  value: string | number;
  last?: boolean;
}

export function DetailRow({ label, value, last }: DetailRowProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.row, useHairline(last)]}>
      <Text variant="bodyMedium" style={{ color: colors.textSecondary }}>
        {label}
      </Text>
      <Text variant="bodyMedium" style={styles.detail}>
        {value}
      </Text>
    </View>
  );
}

interface CommissionRowProps {
  title: string;
  subtitle?: string;
  amount: string;
  onPress?: () => void;
  last?: boolean;
}

export function CommissionRow({ title, subtitle, amount, onPress, last }: CommissionRowProps) {
  const { colors } = useTheme();
  const style = [styles.row, useHairline(last)];
  const content = (
    <>
      <View style={styles.texts}>
        <Text variant="bodyLarge" numberOfLines={1}>
          {title}
        </Text>
        {subtitle ? (
          <Text variant="bodySmall" style={{ color: colors.textSecondary }}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      <Text variant="titleSmall" style={[styles.bold, { color: colors.primary }]}>
        {`+${amount}`}
      </Text>
    </>
  );
  return onPress ? (
    <Touchable bleed={16} onPress={onPress} style={style}>
      {content}
    </Touchable>
  ) : (
    <View style={style}>{content}</View>
  );
}

interface AchievementRowProps {
  title: string;
  subtitle?: string;
  icon?: string;
  /** From 0 to 1. */
  progress: number;
  complete?: boolean;
  last?: boolean;
}

export function AchievementRow({ title, subtitle, icon, progress, complete, last }: AchievementRowProps) {
  const { colors } = useTheme();
  const medal = Object.entries(MEDALS).find(([name]) => name === icon)?.[1];
  const percent = Math.round(Math.min(Math.max(progress, 0), 1) * 100);
  return (
    <View style={[styles.achievement, useHairline(last)]}>
      <View style={styles.title}>
        <Text variant="bodyLarge" style={styles.titleText}>
          {complete ? `✓ ${title}` : title}
        </Text>
        {medal ? <Icon source="medal" size={18} color={medal} /> : null}
      </View>
      {subtitle ? (
        <Text variant="bodySmall" style={{ color: colors.textSecondary }}>
          {subtitle}
        </Text>
      ) : null}
      <View
        role="progressbar"
        aria-label={title}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={percent}
        style={[styles.track, { backgroundColor: colors.surfaceVariant }]}
      >
        <View style={[styles.bar, { width: `${percent}%`, backgroundColor: colors.primary }]} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bold: { fontWeight: '700' },
  // Closer to its card than to the one before.
  sectionHeader: {
    marginTop: 8,
    marginBottom: -8,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
  empty: { paddingVertical: 28, textAlign: 'center' },
  stat: { flex: 1, minWidth: 120, paddingRight: 16, gap: 2 },
  action: {
    flexGrow: 1,
    flexBasis: '30%',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 16,
    paddingHorizontal: 4,
    borderRadius: 12,
    overflow: 'hidden',
  },
  actionLabel: { textAlign: 'center', fontWeight: '600' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
    minHeight: 48,
    paddingVertical: 12,
  },
  detail: { flexShrink: 1, textAlign: 'right', fontWeight: '600' },
  texts: { flex: 1, gap: 2 },
  achievement: { gap: 6, paddingVertical: 14 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  titleText: { flexShrink: 1 },
  track: { height: 6, marginTop: 4, borderRadius: 3, overflow: 'hidden' },
  bar: { height: 6 },
});
