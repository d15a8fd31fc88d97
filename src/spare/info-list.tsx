/*
 * Shows facts as rows, either as a card of labels and values or as a list whose right side can be
 * a text, a button or the caller's own content. `InfoList` leaves out hidden items and has
 * `rightSide` choose what stands at the end of each row. No component here keeps state.
 */
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { List, Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';

export interface UserInfoItem {
  /** Has to be unique within the card. */
  label: string;
  value: string;
}

export function UserInfoCard({ title, data = [] }: { title?: string; data?: UserInfoItem[] }) {
  return (
    <View style={styles.card}>
      {title ? (
        <Text variant="titleMedium" role="heading">
          {title}
        </Text>
      ) : null}
      <View style={styles.facts}>
        {data.map((item) => (
          <ValueRow key={item.label} label={item.label} value={item.value} />
        ))}
      </View>
    </View>
  );
}

type KitListItemProps = ComponentProps<typeof List.Item>;

/**
 * The props are spread last, so a `descriptionStyle` or `containerStyle` from the caller replaces
 * the default here and is not merged with it.
 */
export function ListItem(props: KitListItemProps) {
  const { colors } = useTheme();
  return <List.Item descriptionStyle={{ color: colors.outline }} containerStyle={styles.centred} {...props} />;
}

/**
 * What `List.Item` passes to its `right` function, taken from the library's own type so that the
 * two can't drift apart.
 */
type SlotProps = Parameters<NonNullable<KitListItemProps['right']>>[0];

export interface InfoListItem {
  title: string;
  description?: string;
  value?: string;
  icon?: GlyphName;
  iconSize?: number;
  /**
   * Makes only the right side pressable, not the row. It needs a value or an icon, or there is
   * nothing to see there.
   */
  onPress?: () => void;
  /** Replaces the right side. */
  custom?: (slot: { props: SlotProps }) => ReactNode;
  /**
   * Leaves the item out, so a caller can keep a fixed list and switch single rows off.
   */
  hideUI?: boolean;
}

/**
 * The order decides: `custom` goes before `onPress`, and that before a plain value. An icon
 * appears only together with `onPress`, so an item with just a value and an icon shows the value
 * alone. An `iconSize` of 0 counts as missing and gives 22.
 */
function rightSide({ custom, onPress, value, icon, iconSize }: InfoListItem, props: SlotProps) {
  if (custom) return custom({ props });
  if (onPress) {
    return (
      <Touchable onPress={onPress} hitSlop={12} style={[props.style, styles.action]}>
        {value ? (
          <Text variant="bodyMedium" style={{ color: props.color }}>
            {value}
          </Text>
        ) : null}
        {icon ? <Glyph name={icon} size={iconSize || 22} color={props.color} /> : null}
      </Touchable>
    );
  }
  return value ? (
    <Text variant="bodyMedium" style={[props.style, styles.strong]}>
      {value}
    </Text>
  ) : null;
}

/** Rows without a frame. */
export function InfoList({ items = [], dense = false }: { items?: InfoListItem[]; dense?: boolean }) {
  // The title is also the key, so two visible items must not share one. The rows come back without
  // a view around them, which leaves their layout to the parent.
  return items
    .filter((item) => !item.hideUI)
    .map((item) => (
      <List.Item
        key={item.title}
        title={item.title}
        description={item.description}
        right={(props) => rightSide(item, props)}
        style={dense && styles.denseItem}
        contentStyle={dense && styles.denseContent}
        containerStyle={dense && styles.denseContainer}
      />
    ));
}

const styles = StyleSheet.create({
  card: { padding: 16, gap: 12 },
  facts: { gap: 12 },
  centred: { alignItems: 'center' },
  action: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  strong: { fontWeight: '500' },
  denseItem: { paddingVertical: 0, paddingRight: 0 },
  denseContent: { paddingLeft: 0 },
  denseContainer: { marginVertical: 4 },
});
