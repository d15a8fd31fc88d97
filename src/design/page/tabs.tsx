/*
 * Shows a row of tabs that scrolls sideways, with an arrow while more tabs are hidden on the
 * right. The parent owns the choice: a press reports the label through `setCurrent`, and the strip
 * changes when `current` comes back. Layout, content size and scroll events each supply one number
 * to `measure`, which decides about the arrow. The chosen tab scrolls itself into sight when it is
 * laid out.
 */
import { useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Glyph } from '@/design/pictures/glyph';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';

export interface TabItem {
  /** The tab's id, unique within the strip. */
  label: string;
  /**
   * Shown in brackets after the label. A count of 0 shows nothing.
   */
  count?: number;
}

interface TabsProps {
  items?: TabItem[];
  /**
   * The label of the chosen tab. If it matches no item, no tab is marked and the strip doesn't
   * scroll by itself.
   */
  current?: string;
  setCurrent: (label: string) => void;
}

/** How much of the tab before the chosen one stays in sight, to show that there are more. */
const PEEK = 48;

export function Tabs({ items = [], current, setCurrent }: TabsProps) {
  const { colors } = useTheme();
  const strip = useRef<ScrollView>(null);
  // Kept in a ref because the three numbers arrive in separate events, and a change of one alone
  // needs no new render.
  const sizes = useRef({ width: 0, content: 0, offset: 0 });
  const [hasMore, setHasMore] = useState(false);
  /** Shows an arrow while tabs are out of sight on the right. */
  const measure = (changed: Partial<typeof sizes.current>) => {
    // Merges the new number into the ref's object and returns that same object, so the other two
    // keep their last values.
    const { width, content, offset } = Object.assign(sizes.current, changed);
    // A strip 360 wide with 600 of content has 240 left at the start, so the arrow shows. At an
    // offset of 239.5 it goes away: the 1 point of tolerance absorbs fractions. Until the width is
    // known, the arrow stays hidden. React skips the render while the answer stays the same, so
    // frequent scroll events cost little.
    setHasMore(width > 0 && content - offset - width > 1);
  };
  return (
    <View>
      <ScrollView
        ref={strip}
        horizontal
        onLayout={({ nativeEvent }) => measure({ width: nativeEvent.layout.width })}
        onContentSizeChange={(content) => measure({ content })}
        onScroll={({ nativeEvent }) => measure({ offset: nativeEvent.contentOffset.x })}
        scrollEventThrottle={16}
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.strip}
        contentContainerStyle={styles.row}
        role="tablist"
      >
        {items.map(({ label, count }) => {
          // The comparison is exact. The style capitalises the label on screen, but `current` and
          // `setCurrent` use it as written in the item.
          const selected = label === current;
          const color = selected ? colors.onBackground : colors.onSurfaceVariant;
          return (
            <Pressable
              key={label}
              role="tab"
              aria-selected={selected}
              onPress={() => setCurrent(label)}
              // The strip renders again for each tab, and scrolls to the chosen one.
              onLayout={({ nativeEvent: { layout } }) => {
                // A chosen tab that starts at 200 scrolls the strip to 152, which leaves 48 points
                // of the tab before it in sight, gap included. There is no animation, so the strip
                // doesn't visibly slide when it opens.
                if (selected) strip.current?.scrollTo({ x: layout.x - PEEK, animated: false });
              }}
              style={styles.touchArea}
            >
              {({ pressed }) => (
                <View
                  style={[
                    styles.pill,
                    { backgroundColor: selected ? colors.surfaceVariant : colors.surface },
                    pressed && styles.pressed,
                  ]}
                >
                  <Text variant="titleSmall" style={[styles.label, { color }]}>
                    {label}
                  </Text>
                  {count ? <Text variant="labelSmall" style={[styles.count, { color }]}>{`(${count})`}</Text> : null}
                </View>
              )}
            </Pressable>
          );
        })}
      </ScrollView>
      {hasMore ? (
        // Screen readers and the keyboard reach every tab without it.
        <Pressable
          tabIndex={-1}
          aria-hidden
          onPress={() => strip.current?.scrollToEnd()}
          style={[styles.more, { backgroundColor: colors.background }]}
        >
          <Glyph name="chevron-right" size={24} color={colors.onSurfaceVariant} />
        </Pressable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  // The tabs are 36 points high and their touch areas 44, without making the strip higher.
  strip: { flexGrow: 0, flexShrink: 0, marginVertical: -4 },
  row: { alignItems: 'center', gap: 12 },
  touchArea: { minHeight: 44, justifyContent: 'center', borderRadius: KELVARO_TOKENS.radius.button, outlineOffset: -2 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    minWidth: 60,
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderRadius: KELVARO_TOKENS.radius.button,
  },
  pressed: { opacity: 0.6 },
  more: {
    position: 'absolute',
    right: -8,
    top: 0,
    bottom: 0,
    width: 32,
    alignItems: 'center',
    justifyContent: 'center',
  },
  label: { textTransform: 'capitalize' },
  count: { marginBottom: -1 },
});
