import { FlashList } from '@shopify/flash-list';
import { Image } from 'expo-image';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { getMediaUrl } from '@/core/formats/media';
import { formatTitle } from '@/core/formats/text';
import { AppButton } from '@/design/buttons/button';
import { Touchable } from '@/design/buttons/touchable';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { Spinner } from '@/design/states/spinner';
import type { ThemeColors } from '@/design/theme/theme';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { BottomSheet, type BottomSheetProps } from '@/design/windows/bottom-sheet';

type ListTone = 'success' | 'warning' | 'error' | 'info' | 'default';
type Picture = string | { uri?: string | null } | null;

interface ProductListMetric {
  label: string;
  value: string | number;
  tone?: ListTone;
}

export interface ProductListItem {
  id: string;
  title: string;
  subtitle?: string;
  image?: Picture;
  status?: string;
  statusTone?: ListTone;
  metrics?: ProductListMetric[];
  note?: string;
  onPress?: () => void;
}

interface ProductListHero {
  icon?: GlyphName;
  title: string;
  description?: string;
  tone?: ListTone;
}

interface ProductListSheetProps<Entry> {
  open: boolean;
  setOpen: (open: boolean) => void;
  items?: Entry[];
  /** Turns an entry into a row. Left out if the entries are rows. */
  getItem?: (entry: Entry, index: number) => ProductListItem;
  loading?: boolean;
  snapPoint?: BottomSheetProps['snapPoint'];
  hero?: ProductListHero;
  emptyTitle?: string;
  emptyMessage?: string;
  /** Shown while the list is loading or has failed. */
  instead?: ReactElement;
  footerAction?: { label: string; onPress: () => void };
}

const ICONS: Record<ListTone, GlyphName> = {
  success: 'check-circle-outline',
  warning: 'alert-outline',
  error: 'alert-circle-outline',
  info: 'information-outline',
  default: 'cube-outline',
};

function toneColors(colors: ThemeColors, tone: ListTone = 'default') {
  const role = tone === 'default' ? 'primary' : tone;
  return { color: colors[role], container: colors[`${role}Container`] };
}

function resolveImageUri(image: Picture | undefined): string {
  return getMediaUrl(typeof image === 'object' ? image?.uri : image);
}

/** A sheet with a list of products, or of similar rows. */
export function ProductListSheet<Entry = ProductListItem>(props: ProductListSheetProps<Entry>) {
  const { open, setOpen, items = [], getItem, loading = false, snapPoint = '78%', hero, instead, footerAction } = props;
  const { emptyTitle = 'No products found', emptyMessage = 'There are no products in this list right now.' } = props;
  const { colors } = useTheme();
  return (
    <BottomSheet open={open} setOpen={setOpen} snapPoint={snapPoint} accessibilityLabel={hero?.title ?? emptyTitle}>
      <FlashList
        data={loading ? [] : items}
        renderItem={({ item, index }) => (
          <Row {...(getItem ? getItem(item, index) : (item as unknown as ProductListItem))} />
        )}
        ListHeaderComponent={hero ? <Hero {...hero} /> : null}
        ListEmptyComponent={
          instead ??
          (loading ? (
            <Spinner accessibilityLabel="Loading" style={styles.empty} />
          ) : (
            <View style={styles.empty}>
              <Text variant="titleMedium" style={styles.centred}>
                {emptyTitle}
              </Text>
              <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
                {emptyMessage}
              </Text>
            </View>
          ))
        }
        contentContainerStyle={styles.list}
      />
      {footerAction ? (
        <View style={[styles.footer, { borderTopColor: colors.outlineVariant }]}>
          <AppButton mode="contained" size="lg" onPress={footerAction.onPress}>
            {footerAction.label}
          </AppButton>
        </View>
      ) : null}
    </BottomSheet>
  );
}

function Hero({ icon, title, description, tone = 'default' }: ProductListHero) {
  const { colors } = useTheme();
  const { color, container } = toneColors(colors, tone);
  return (
    <View style={styles.hero}>
      <View style={[styles.disc, { backgroundColor: `${container}50` }]}>
        <Glyph name={icon ?? ICONS[tone]} size={36} color={color} />
      </View>
      <Text variant="titleLarge" role="heading" style={styles.centred}>
        {title}
      </Text>
      {description ? (
        <Text variant="bodyMedium" style={[styles.centred, styles.narrow, { color: colors.onSurfaceVariant }]}>
          {description}
        </Text>
      ) : null}
    </View>
  );
}

function Row({ title, subtitle, image, status, statusTone, metrics = [], note, onPress }: ProductListItem) {
  const { colors } = useTheme();
  const uri = resolveImageUri(image);
  const quiet = { color: colors.onSurfaceVariant };
  const pill = toneColors(colors, statusTone);
  const card = [styles.card, { backgroundColor: colors.surface, borderColor: colors.outlineVariant }];
  const content = (
    <>
      <View style={styles.line}>
        <View style={[styles.picture, { backgroundColor: colors.surfaceVariant }]}>
          {uri ? (
            <Image source={{ uri }} contentFit="contain" style={StyleSheet.absoluteFill} />
          ) : (
            <Glyph name="cube-outline" size={24} color={colors.primary} />
          )}
        </View>
        <View style={styles.texts}>
          <Text variant="titleSmall" numberOfLines={2}>
            {formatTitle(title)}
          </Text>
          {subtitle ? (
            <Text variant="bodySmall" numberOfLines={1} style={quiet}>
              {subtitle}
            </Text>
          ) : null}
        </View>
        {status ? (
          <View style={[styles.pill, { backgroundColor: pill.container }]}>
            <Text variant="labelSmall" style={{ color: pill.color }}>
              {status}
            </Text>
          </View>
        ) : null}
      </View>
      {metrics.length > 0 ? (
        <View style={styles.line}>
          {metrics.map(({ label, value, tone }) => (
            <View key={label} style={styles.texts}>
              <Text variant="labelSmall" style={quiet}>
                {label}
              </Text>
              <Text variant="titleSmall" style={{ color: toneColors(colors, tone).color }}>
                {value}
              </Text>
            </View>
          ))}
          {onPress ? <Glyph name="chevron-right" size={20} color={colors.textTertiary} /> : null}
        </View>
      ) : null}
      {note ? (
        <Text variant="bodySmall" numberOfLines={2} style={quiet}>
          {note}
        </Text>
      ) : null}
    </>
  );
  return onPress ? (
    <Touchable onPress={onPress} style={card}>
      {content}
    </Touchable>
  ) : (
    <View style={card}>{content}</View>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: 16, paddingBottom: 24 },
  hero: { alignItems: 'center', gap: 8, paddingBottom: 20 },
  disc: { width: 72, height: 72, borderRadius: 36, alignItems: 'center', justifyContent: 'center' },
  centred: { textAlign: 'center' },
  narrow: { maxWidth: 280 },
  empty: { paddingVertical: 32, gap: 4 },
  footer: { borderTopWidth: StyleSheet.hairlineWidth, padding: 16 },
  card: {
    marginBottom: 12,
    padding: 12,
    gap: 12,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: KELVARO_TOKENS.radius.card,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  picture: {
    width: 48,
    height: 48,
    borderRadius: 8,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, minWidth: 0 },
  pill: { paddingHorizontal: 8, paddingVertical: 4, borderRadius: 8 },
});
