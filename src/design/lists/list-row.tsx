import type { ReactElement, ReactNode } from 'react';
import { Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { CheckBox } from '@/design/buttons/check-box';
import { Touchable } from '@/design/buttons/touchable';
import { IonGlyph, type IonGlyphName } from '@/design/pictures/glyph';
import { Spinner } from '@/design/states/spinner';
import { themed } from '@/design/theme/themed';
import { useTheme } from '@/design/theme/use-theme';

export interface ListRowCheckBox {
  checked: boolean;
  onChange: (checked: boolean) => void;
}

export interface ListRowProps {
  title?: string;
  /** Replaces the title. */
  titleComponent?: ReactNode;
  titleNumberOfLines?: number;
  description?: ReactNode;
  /** Replaces the description. */
  descriptionComponent?: ReactNode;
  descriptionNumberOfLines?: number;
  icon?: IonGlyphName | ReactElement;
  /** Replaces the icon and its box. */
  iconComponent?: ReactNode;
  value?: string;
  /** Replaces the value, the checkbox and the spinner. */
  right?: ReactNode;
  checkBox?: ListRowCheckBox;
  onPress?: () => void;
  /** Hides the line below the row. */
  last?: boolean;
  color?: string;
  /** The background of the icon. */
  bgColor?: string;
  disabled?: boolean;
  loading?: boolean;
  dense?: boolean;
  /** For a list that draws the lines between its rows itself. The row has a margin at both sides. */
  bare?: boolean;
  /** The colour of actions that can't be undone. */
  error?: boolean;
}

/** The touch area of a `bare` row reaches to the lines above and below it. */
const TO_THE_LINES = { top: 12, bottom: 12 };

const ERROR_BOX = 'rgba(255, 69, 58, 0.1)';

/** A row of a settings page, a list of options or a card. The card adds the padding at the sides. */
export function ListRow(props: ListRowProps) {
  const { title, icon, iconComponent, onPress, disabled = false, loading = false, last = false } = props;
  const theme = useTheme();
  const styles = rowStyles(theme);
  const tint = props.error ? theme.colors.error : props.color;
  const boxColor = props.error ? ERROR_BOX : props.bgColor;
  const { width, fontScale } = useWindowDimensions();
  // With large letters, a narrow page has no space for two texts next to each other.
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

/** A browser draws the "…" of a second line outside the text, so a text at the right edge needs some space. */
const VALUE_ALIGN = Platform.OS === 'web' ? 'left' : 'right';

const rowStyles = themed(({ colors }) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 16, minHeight: 44 },
    dense: { paddingVertical: 10 },
    bare: { paddingVertical: 0 },
    disabled: { opacity: 0.5 },
    // The pressed area and the browser's focus ring are a little larger than the text.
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
