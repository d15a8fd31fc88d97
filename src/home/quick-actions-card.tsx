import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { CountBadge } from '@/design/texts/count-badge';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';

export interface QuickAction {
  key: string;
  title: string;
  icon: GlyphName;
  onPress: () => void;
  disabled?: boolean;
  badge?: string | number;
  subtitle?: string;
  color?: string;
  backgroundColor?: string;
}

interface QuickActionsCardProps {
  /** Empty if the page has a heading of its own. */
  title?: string;
  subtitle?: string;
  actions: QuickAction[];
  /** The most tiles in a row. */
  columns?: number;
}

/** Shortcuts, in rows of about the same length. */
export function QuickActionsCard(props: QuickActionsCardProps) {
  const { title = 'Quick Actions', subtitle, actions, columns = 4 } = props;
  const rows = Math.ceil(actions.length / columns);
  const width = `${100 / Math.ceil(actions.length / rows)}%` as const;
  return (
    <View style={styles.card}>
      {title ? <AppSectionHeader title={title} subtitle={subtitle} titleStyle={styles.capitals} /> : null}
      <View style={styles.grid}>
        {actions.map(({ key, ...action }) => (
          <View key={key} style={{ width }}>
            <Tile {...action} />
          </View>
        ))}
      </View>
    </View>
  );
}

function Tile({ title, subtitle, icon, badge, disabled, onPress, ...own }: Omit<QuickAction, 'key'>) {
  const { colors } = useTheme();
  return (
    <Touchable onPress={onPress} disabled={disabled} style={[styles.tile, disabled && styles.disabled]}>
      <View style={[styles.iconBox, { backgroundColor: own.backgroundColor ?? colors.primaryContainer }]}>
        <Glyph name={icon} size={24} color={own.color ?? colors.primary} />
        {badge !== undefined ? (
          <CountBadge size={19} style={styles.badge}>
            {badge}
          </CountBadge>
        ) : null}
      </View>
      <Text variant="labelSmall" numberOfLines={2} maxFontSizeMultiplier={1.1} style={styles.title}>
        {title}
      </Text>
      {subtitle ? (
        <Text variant="labelSmall" numberOfLines={1} style={{ color: colors.onSurfaceVariant }}>
          {subtitle}
        </Text>
      ) : null}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: { gap: 4 },
  capitals: { textTransform: 'uppercase', letterSpacing: 0.6 },
  // Each tile has half of the gap as its own margin.
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 8, marginHorizontal: -3 },
  tile: { alignItems: 'center', gap: 4, marginHorizontal: 3, paddingVertical: 4, borderRadius: 16 },
  disabled: { opacity: 0.45 },
  iconBox: { width: 52, height: 52, borderRadius: 17, alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', top: -5, right: -7, fontSize: 10, fontWeight: '800' },
  // Without letter spacing "Customers" fits into a quarter of a small screen.
  title: { textAlign: 'center', fontWeight: '600', letterSpacing: 0 },
});
