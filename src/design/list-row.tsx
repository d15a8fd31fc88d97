import type { ReactElement, ReactNode } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { CheckBox } from '@/design/check-box';
import { IonGlyph, type IonGlyphName } from '@/design/glyph';
import { Spinner } from '@/design/spinner';
import { useTheme } from '@/design/theme/use-theme';
import { themed } from '@/design/themed';
import { Touchable } from '@/design/touchable';

export interface ListRowCheckBox {
  checked: boolean;
  onChange: (checked: boolean) => void;
}

export interface ListRowProps {
  title?: string;
  /** Drawn in place of the title. */
  titleComponent?: ReactNode;
  titleNumberOfLines?: number;
  description?: ReactNode;
  /** Drawn in place of the description. */
  descriptionComponent?: ReactNode;
  descriptionNumberOfLines?: number;
  icon?: IonGlyphName | ReactElement;
  /** Drawn in place of the icon and its box. */
  iconComponent?: ReactNode;
  value?: string;
  /** Drawn in place of the value, the checkbox and the spinner. */
  right?: ReactNode;
  checkBox?: ListRowCheckBox;
  onPress?: () => void;
  /** No line under the row. */
  last?: boolean;
  color?: string;
  /** The background of the icon. */
  bgColor?: string;
  disabled?: boolean;
  loading?: boolean;
  dense?: boolean;
  /** For a list that draws the lines between its rows, with room on both sides of them. */
  bare?: boolean;
  /** The look of what cannot be undone. */
  error?: boolean;
}

const TO_THE_LINES = { top: 12, bottom: 12 };

const ERROR_BOX = 'rgba(255, 69, 58, 0.1)';

/** One row of a settings page, a list of choices or a card of facts. The card around it gives the side padding. */
export function ListRow(props: ListRowProps) {
  const { title, icon, iconComponent, onPress, disabled = false, loading = false, last = false } = props;
  const theme = useTheme();
  const styles = rowStyles(theme);
  const tint = props.error ? theme.colors.error : props.color;
  const boxColor = props.error ? ERROR_BOX : props.bgColor;
  const { width, fontScale } = useWindowDimensions();
  // A narrow page and large letters leave no room for two texts side by side.
  const valueBelow = width < 360 * fontScale && !props.right && !loading ? props.value : undefined;
  const rowStyle = [styles.row, props.dense && styles.dense, props.bare && styles.bare, disabled && styles.disabled];

  const content = (
    <>
      {iconComponent ||
        (icon ? (
          <View style={[styles.iconBox, boxColor !== undefined && { backgroundColor: boxColor }]}>
            {typeof icon === 'string' ? <IonGlyph name={icon} size={17} color={tint ?? theme.colors.primary} /> : icon}
          </View>
        ) : null)}
      <View style={styles.texts}>
        {props.titleComponent ||
          (title ? (
            <Text
              variant="titleSmall"
              style={[styles.title, tint !== undefined && { color: tint }]}
              numberOfLines={props.titleNumberOfLines || 2}
            >
              {title}
            </Text>
          ) : null)}
        {props.descriptionComponent ||
          (props.description ? (
            <Text variant="bodyMedium" style={styles.description} numberOfLines={props.descriptionNumberOfLines}>
              {props.description}
            </Text>
          ) : null)}
        {valueBelow ? (
          <Text variant="bodySmall" style={styles.description} numberOfLines={2}>
            {valueBelow}
          </Text>
        ) : null}
      </View>
      <RightPart
        {...props}
        value={valueBelow ? undefined : props.value}
        chevronColor={tint ?? theme.colors.textTertiary}
      />
    </>
  );

  return (
    <View>
      {onPress ? (
        <Touchable
          onPress={onPress}
          disabled={disabled}
          aria-busy={loading}
          bleed={8}
          hitSlop={props.bare ? TO_THE_LINES : undefined}
          style={[rowStyle, styles.wide]}
        >
          {content}
        </Touchable>
      ) : (
        <View style={rowStyle}>{content}</View>
      )}
      {last || props.bare ? null : (
        <View style={[styles.divider, icon ? styles.afterIconBox : iconComponent ? styles.afterIconComponent : null]} />
      )}
    </View>
  );
}

function RightPart(props: ListRowProps & { chevronColor: string }) {
  const { right, loading, value, checkBox } = props;
  const theme = useTheme();
  const styles = rowStyles(theme);
  const chevron = props.onPress ? <IonGlyph name="chevron-forward" size={15} color={props.chevronColor} /> : null;

  if (right) {
    return (
      <>
        {right}
        {chevron}
      </>
    );
  }
  if (loading) return <Spinner size={20} />;
  if (!value && !checkBox && !chevron) return null;
  return (
    <View style={styles.rightGroup}>
      {value ? (
        <Text variant="bodySmall" style={styles.value} numberOfLines={2}>
          {value}
        </Text>
      ) : null}
      {checkBox ? <CheckBox label={props.title} {...checkBox} /> : chevron}
    </View>
  );
}

/** A browser draws the "…" of a second line beyond the end of its text, where a text at the right edge has no room. */
const VALUE_ALIGN = Platform.OS === 'web' ? 'left' : 'right';

const rowStyles = themed(({ colors }) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 16, minHeight: 44 },
    dense: { paddingVertical: 10 },
    bare: { paddingVertical: 0 },
    disabled: { opacity: 0.5 },
    // The answer to a finger, and the keyboard's focus ring, reach a little beyond the words.
    wide: { marginHorizontal: -8, paddingHorizontal: 8 },
    iconBox: {
      width: 32,
      height: 32,
      borderRadius: 8,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: colors.primaryContainer,
    },
    texts: { flex: 1, minWidth: 0 },
    title: { color: colors.onSurface },
    description: { color: colors.onSurfaceVariant, marginTop: 2 },
    rightGroup: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 6, maxWidth: '45%' },
    value: { letterSpacing: 0, color: colors.onSurfaceVariant, textAlign: VALUE_ALIGN, flexShrink: 1 },
    divider: { height: StyleSheet.hairlineWidth, backgroundColor: colors.outlineVariant },
    afterIconBox: { marginLeft: 44 },
    afterIconComponent: { marginLeft: 32 },
  }),
);
