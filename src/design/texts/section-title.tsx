import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Button } from '@/design/buttons/button';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';

type SectionTitleProps = {
  title: string;
  subtitle?: string;
  icon?: string | ReactElement;
  action?: ReactNode;
  onViewAll?: () => void;
  /** The colour of other texts instead of the accent. */
  isPlain?: boolean;
};

/** The heading of a section in capitals, with one link. */
export function SectionTitle(props: SectionTitleProps) {
  const { title, subtitle, icon, action, onViewAll, isPlain = false } = props;
  const { colors } = useTheme();
  return (
    <View style={styles.section}>
      <View style={styles.sectionText}>
        <View style={[styles.heading, (action ?? onViewAll) ? styles.besideAction : null]}>
          {typeof icon === 'string' && icon ? (
            <Glyph name={icon as GlyphName} size={18} color={colors.primary} />
          ) : icon ? (
            <View style={styles.iconBox}>{icon}</View>
          ) : null}
          <Text
            variant={isPlain ? 'titleSmall' : 'labelLarge'}
            accessibilityRole="header"
            style={[styles.capitals, { color: isPlain ? colors.onSurface : colors.primary }]}
          >
            {title}
          </Text>
        </View>
        {subtitle ? (
          <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {action ??
        (onViewAll && (
          <View style={styles.viewAll}>
            <Button size="sm" onPress={onViewAll}>
              View all
            </Button>
          </View>
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'flex-start', gap: 8 },
  sectionText: { flex: 1, gap: 4 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  // As high as a small button, so that both texts are on one line.
  besideAction: { minHeight: 32 },
  // Aligns the text with the content below, instead of the button's empty margin.
  viewAll: { marginRight: -12 },
  iconBox: { width: 24, height: 24, borderRadius: 8, alignItems: 'center', justifyContent: 'center' },
  capitals: { textTransform: 'uppercase', flexShrink: 1 },
});
