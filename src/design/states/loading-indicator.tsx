/*
 * Draws two loading views, both driven by their props alone, with no state of their own. One takes
 * the place of a page or covers its parent, and the other lies over a single row and goes on to
 * show how the work ended. Colours come from the theme on each render, while sizes and positions
 * sit in one stylesheet that both views share.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { SafeAreaView } from 'react-native-safe-area-context';
import { Glyph } from '@/design/pictures/glyph';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { Spinner } from './spinner';

type LoadingIndicatorProps = {
  loading?: boolean;
  /** Covers its parent while loading. */
  inline?: boolean;
};

/** "Loading..." in the middle of the page. A part of a page has a `Spinner`. */
export function LoadingIndicator({ loading = true, inline = false }: LoadingIndicatorProps) {
  const { colors } = useTheme();
  // Used when `inline` is set: the overlay leaves the layout flow and fills the parent, so the
  // parent's size doesn't change when loading starts or ends. `hidden` must stay last, and with it
  // the view remains mounted but takes neither space nor touches.
  const shade = [styles.overlay, { backgroundColor: colors.backdrop }, !loading && styles.hidden];
  return (
    <SafeAreaView
      accessibilityLabel="Loading"
      accessibilityRole="progressbar"
      style={[styles.cover, inline ? shade : { backgroundColor: colors.background }]}
    >
      <View style={[styles.box, { backgroundColor: colors.primaryContainer }]}>
        <Spinner size="large" animating={loading} />
        <Text variant="titleMedium" style={styles.centred}>
          Loading...
        </Text>
      </View>
    </SafeAreaView>
  );
}

type LoadingStatusProps = {
  status?: 'pending' | 'success' | 'error';
  message?: string;
  size?: 'small' | 'large';
};

/** Covers a row while something is done to it, then shows the result. */
export function LoadingStatus({ status = 'pending', message = 'Loading...', size = 'small' }: LoadingStatusProps) {
  const { colors } = useTheme();
  // 24 is also the size of the small `Spinner`, so a small report keeps its height when the check
  // or the alert takes the spinner's place.
  const iconSize = size === 'small' ? 24 : 32;
  return (
    <View accessibilityLiveRegion="polite" style={[styles.status, { backgroundColor: colors.backdrop }]}>
      {/* The row shows through the shade, so the text needs a background of its own. */}
      <View style={[styles.report, { backgroundColor: colors.background }]}>
        {status === 'pending' && <Spinner size={size} color={colors.onBackground} />}
        {status === 'success' && <Glyph name="check" size={iconSize} color={colors.success} />}
        {status === 'error' && <Glyph name="alert" size={iconSize} color={colors.error} />}
        <Text variant={size === 'small' ? 'bodyMedium' : 'bodyLarge'} style={{ color: colors.onBackground }}>
          {message}
        </Text>
      </View>
    </View>
  );
}

/**
 * `flex: 1` lets `cover` fill a page, and the absolute fill in `overlay` or `status` needs a
 * positioned area to cover, which is the parent.
 */
const styles = StyleSheet.create({
  cover: { flex: 1, zIndex: 9999, alignItems: 'center', justifyContent: 'center' },
  overlay: StyleSheet.absoluteFill,
  hidden: { display: 'none' },
  box: {
    borderRadius: KELVARO_TOKENS.radius.card,
    paddingHorizontal: 32,
    paddingVertical: 16,
    alignItems: 'center',
    gap: 8,
  },
  centred: { textAlign: 'center' },
  status: {
    ...StyleSheet.absoluteFill,
    paddingHorizontal: 8,
    paddingVertical: 16,
    alignItems: 'center',
    justifyContent: 'center',
  },
  report: { alignItems: 'center', gap: 8, paddingHorizontal: 16, paddingVertical: 4, borderRadius: 12 },
});
