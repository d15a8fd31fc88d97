/*
 * Builds the sheet that asks before a serious action: a heading, its consequences, and a footer
 * with the consent and the button. `HeroAction` lays this out and hands the same `consent` to the
 * row with the tick and to the button, so a missing tick blocks the action. Visibility, tick and
 * loading belong to the caller, which has to pass new values after a callback. `DeleteActionModal`
 * is the same sheet with the error look, and withholds `onClose` while the deletion runs.
 */
import type { ReactElement, ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { Tick } from '@/design/buttons/check-box';
import { CloseButton } from '@/design/buttons/close-button';
import type { MainAction } from '@/design/buttons/state-action';
import { Touchable } from '@/design/buttons/touchable';
import { PageFooter } from '@/design/page/page-footer';
import { Glyph, type GlyphName, GlyphOrElement } from '@/design/pictures/glyph';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { KeyboardAwareModal } from './keyboard-aware-modal';

/** A statement that the user has to tick before the action. */
export interface ActionConsent {
  label: string;
  checked: boolean;
  /**
   * Gets the opposite of `checked`. The tick moves only when the caller passes the new value back.
   */
  onChange: (checked: boolean) => void;
  /** With `false`, the tick is not required. */
  required?: boolean;
  error?: string;
  helperText?: string;
}

/** A consequence of the action. */
export type ActionSideEffect = string | { title: string; description?: string; icon?: GlyphName };

/**
 * The values are keys of the theme's colours, not colours, so each variant follows the theme in
 * use. `as const` keeps them literal, which lets `colors[...]` be checked by type.
 */
const VARIANTS = {
  primary: { container: 'primaryContainer', text: 'onPrimaryContainer', icon: 'primary' },
  info: { container: 'infoContainer', text: 'onInfoContainer', icon: 'info' },
  success: { container: 'successContainer', text: 'onSuccessContainer', icon: 'success' },
  error: { container: 'errorContainer', text: 'onErrorContainer', icon: 'error' },
  warning: { container: 'warningContainer', text: 'onWarningContainer', icon: 'warning' },
} as const;

interface HeroActionProps {
  visible?: boolean;
  /** Without it, the user can't close the sheet. */
  onClose?: () => void;
  /**
   * Also the label of the window for a screen reader.
   */
  title?: string;
  /**
   * Left out, it becomes the alert icon; `null` is kept and passed on as it is.
   */
  icon?: GlyphName | ReactElement | null;
  description?: string;
  actionSideEffects?: ActionSideEffect[];
  variant?: keyof typeof VARIANTS;
  /**
   * Its `lacks` does two things: it shows as the note of the footer and disables the button.
   */
  okAction?: MainAction;
  consent?: ActionConsent;
  /** Between the heading and the consequences. */
  customComponent?: ReactNode;
}

/** A full-height sheet for an action with serious consequences. */
export function HeroAction(props: HeroActionProps) {
  const { visible = false, onClose, icon = 'alert-circle-outline', actionSideEffects = [], consent, okAction } = props;
  const variant = props.variant ?? 'primary';
  const { colors } = useTheme();
  // The circle appends `30` to the container colour as its alpha, 48 of 255 or about 19 %, so that
  // colour has to be a six-digit hex value.
  const look = VARIANTS[variant];
  const textColor = { color: colors[look.text] };
  return (
    <KeyboardAwareModal
      visible={visible}
      animationType="slide"
      presentationStyle="formSheet"
      onRequestClose={onClose}
      aria-label={props.title}
      safeArea
      safeAreaEdges={['top']}
    >
      <View style={[styles.sheet, { backgroundColor: colors.background }]}>
        <View style={styles.topBar}>
          {onClose ? (
            <CloseButton size={32} color={colors.elevation.level2} onPress={onClose}>
              <Glyph name="close" size={18} color={colors.error} />
            </CloseButton>
          ) : null}
        </View>
        <ScrollView style={styles.scroll} contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
          <View style={styles.heading}>
            <View style={[styles.circle, { backgroundColor: `${colors[look.container]}30` }]}>
              <GlyphOrElement icon={icon} size={40} color={colors[look.icon]} />
            </View>
            <View style={styles.titles}>
              <Text variant="titleLarge" role="heading" style={[styles.centred, textColor]}>
                {props.title}
              </Text>
              {props.description ? (
                <Text variant="bodyMedium" style={[styles.centred, textColor]}>
                  {props.description}
                </Text>
              ) : null}
            </View>
          </View>
          {props.customComponent}
          <SideEffects entries={actionSideEffects} destructive={variant === 'error'} />
        </ScrollView>
        <PageFooter note={okAction?.lacks}>
          {consent ? <Consent {...consent} /> : null}
          {okAction ? <OkButton action={okAction} consent={consent} destructive={variant === 'error'} /> : null}
        </PageFooter>
      </View>
    </KeyboardAwareModal>
  );
}

/**
 * The list of consequences. An entry is a plain string or an object, and both end up in the same
 * row.
 */
function SideEffects({ entries, destructive }: { entries: ActionSideEffect[]; destructive: boolean }) {
  const { colors } = useTheme();
  // Even an empty box would add another gap of 24 between the blocks of the content.
  if (entries.length === 0) return null;
  // Only the `error` variant warns here. With the others, `warning` included, an entry gets a
  // check mark in the success colour unless it brings its own icon.
  const defaultIcon = destructive ? 'alert-circle-outline' : 'check-circle-outline';
  // The surface colour gets `E8` as its alpha, 232 of 255 or about 91 %, and so has to be a
  // six-digit hex value too.
  return (
    <View style={[styles.effects, { backgroundColor: `${colors.surface}E8` }]}>
      {entries.map((entry, index) => {
        // A string becomes an object with just a title, so its description stays undefined and its
        // icon is the default.
        const { title, description, icon = defaultIcon } = typeof entry === 'string' ? { title: entry } : entry;
        // The title is the key, so the entries of one sheet need different titles.
        return (
          <View key={title}>
            {index > 0 ? <Divider /> : null}
            <View style={styles.effect}>
              <Glyph name={icon} size={18} color={destructive ? colors.error : colors.success} />
              <View style={styles.effectTexts}>
                <Text variant="bodyMedium">{title}</Text>
                {description ? (
                  <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
                    {description}
                  </Text>
                ) : null}
              </View>
            </View>
          </View>
        );
      })}
    </View>
  );
}

/** The whole statement can be pressed, not only its box. */
function Consent({ label, checked, onChange, error, helperText }: ActionConsent) {
  const { colors } = useTheme();
  // An error takes the place of the helper text. With `||`, an empty error string still lets the
  // helper text show.
  const note = error || helperText;
  return (
    <View style={styles.consent}>
      <Touchable role="checkbox" aria-checked={checked} onPress={() => onChange(!checked)} style={styles.statement}>
        <View style={styles.box}>
          <Tick checked={checked} />
        </View>
        <Text variant="bodyMedium" style={styles.label}>
          {label}
        </Text>
      </Touchable>
      {note ? (
        <Text variant="bodySmall" style={[styles.note, { color: error ? colors.error : colors.onSurfaceVariant }]}>
          {note}
        </Text>
      ) : null}
    </View>
  );
}

interface OkButtonProps {
  action: MainAction;
  consent?: ActionConsent;
  destructive: boolean;
}

/**
 * The button that runs the action. What the action says about mode, variant and icon wins over the
 * defaults of the sheet.
 */
function OkButton({ action, consent, destructive }: OkButtonProps) {
  const { label, onPress, lacks, loading = false, disabled = false, ...look } = action;
  // A consent is required unless it says `required: false`. So `{ checked: false }` blocks the
  // button, while `{ checked: false, required: false }` or no consent at all doesn't.
  const consentMissing = consent !== undefined && consent.required !== false && !consent.checked;
  return (
    <AppButton
      size="lg"
      accessibilityLabel={label}
      mode={look.mode ?? 'contained'}
      variant={look.variant ?? (destructive ? 'error' : 'primary')}
      icon={look.icon ?? 'arrow-right'}
      iconPosition="right"
      loading={loading}
      disabled={disabled || Boolean(lacks) || consentMissing}
      // While the action runs, the button keeps its colour, but a second press does nothing.
      onPress={() => !loading && onPress?.()}
    >
      {label}
    </AppButton>
  );
}

interface DeleteActionModalProps extends Omit<HeroActionProps, 'variant' | 'okAction'> {
  /**
   * Required here, unlike in `HeroAction`, since its `loading` decides whether the sheet can be
   * closed.
   */
  okAction: MainAction;
  /**
   * Keeps the sheet from being closed even when nothing is loading.
   */
  closeDisabled?: boolean;
}

/** The sheet before something is deleted. It stays open while the deletion runs. */
export function DeleteActionModal({ onClose, closeDisabled = false, ...props }: DeleteActionModalProps) {
  // Without `onClose`, `HeroAction` draws no close button, and the window's own request to close
  // has no handler.
  const closable = !closeDisabled && !props.okAction.loading;
  // The order of the props matters: a caller's `icon` replaces the trash can, but `variant` and
  // `onClose` come after the spread and can't be overridden by it.
  return <HeroAction icon="trash-can-outline" {...props} variant="error" onClose={closable ? onClose : undefined} />;
}

const styles = StyleSheet.create({
  sheet: { flex: 1 },
  topBar: { flexDirection: 'row', justifyContent: 'flex-end', padding: 12 },
  scroll: { flex: 1 },
  content: { paddingHorizontal: 16, paddingBottom: 24, gap: 24 },
  heading: { alignItems: 'center', gap: 12, marginTop: 8 },
  circle: { width: 100, height: 100, borderRadius: 50, alignItems: 'center', justifyContent: 'center' },
  titles: { alignItems: 'center', gap: 4 },
  centred: { textAlign: 'center' },
  effects: { borderRadius: KELVARO_TOKENS.radius.card, paddingHorizontal: 16 },
  effect: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, paddingVertical: 12 },
  effectTexts: { flex: 1, gap: 2 },
  consent: { gap: 4 },
  statement: { flexDirection: 'row', alignItems: 'flex-start', minHeight: 44 },
  box: { padding: 6 },
  label: { flex: 1, paddingVertical: 8 },
  note: { paddingLeft: 8 },
});
