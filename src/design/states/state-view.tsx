/*
 * Builds full-page and compact messages from one layout: a picture, a title, a description, an
 * optional footer and up to two buttons. `StateView` does the drawing, and the other components
 * here are presets that hand it a tone, an icon and default texts. A preset spreads the caller's
 * props after its defaults, so a caller can replace a single text and keep the rest. Before that,
 * props that are `undefined` are dropped, because a spread would otherwise let them erase the
 * defaults.
 */
import type { ReactElement, ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from 'react-native-paper';
import { type StateAction, StateActions } from '@/design/buttons/state-action';
import { type GlyphName, GlyphOrElement } from '@/design/pictures/glyph';
import type { SemanticTone } from '@/design/theme/tokens';
import { getSemanticToneColors } from '@/design/theme/tones';
import { useTheme } from '@/design/theme/use-theme';
import { Spinner } from './spinner';

interface StateViewProps {
  title?: string;
  description?: string;
  icon?: GlyphName | ReactElement | null;
  /** Replaces the icon and its circle. */
  illustration?: ReactNode;
  tone?: SemanticTone;
  action?: StateAction;
  secondaryAction?: StateAction;
  /** Draws the view as a card. */
  contained?: boolean;
  compact?: boolean;
  /** Between the texts and the buttons. */
  footer?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Shown by a page that has nothing else to show. */
export function StateView(props: StateViewProps) {
  // The default icon stands in for `undefined` alone, so `null` reaches `GlyphOrElement` as it is.
  // `props` is kept whole because the tone and both actions are read from it further down.
  const { title, description, icon = 'information-outline', illustration, contained, compact, footer, style } = props;
  const tone = props.tone || 'primary';
  const { colors, kelvaro } = useTheme();
  // The tone colours the circle and its icon here. The buttons below get a narrower choice: an
  // error tone makes them `error`, and other tones, such as `warning`, leave them `primary`.
  const toneColors = getSemanticToneColors(colors, tone);
  // Half of this is the corner radius, which makes the box round: 64 gives 32 and 88 gives 44. The
  // icon stays at 38 in both, so it must fit within the smaller circle.
  const circle = compact ? 64 : 88;
  // Applied after the padding and radius but before the caller's `style`, so that a caller can
  // still override the border or the background.
  const card = {
    backgroundColor: colors.surface,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outlineVariant,
  };
  return (
    <View
      style={[
        styles.panel,
        { padding: compact ? 16 : 24, borderRadius: kelvaro.radius.card },
        contained && card,
        style,
      ]}
    >
      {illustration || (
        <View
          style={[
            styles.picture,
            { width: circle, height: circle, borderRadius: circle / 2, backgroundColor: toneColors.container },
          ]}
        >
          <GlyphOrElement icon={icon} size={38} color={toneColors.color} />
        </View>
      )}
      <View style={[styles.texts, styles.narrow]}>
        <Text
          variant={compact ? 'titleMedium' : 'headlineSmall'}
          role="heading"
          style={[styles.centred, { color: colors.onSurface }]}
        >
          {title}
        </Text>
        {description ? (
          <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
            {description}
          </Text>
        ) : null}
      </View>
      {footer}
      <StateActions
        action={props.action}
        secondaryAction={props.secondaryAction}
        variant={tone === 'error' ? 'error' : 'primary'}
      />
    </View>
  );
}

/**
 * The order of the attributes matters: props after the defaults win, including `tone` and `icon`.
 * An empty `description` also wins, and `StateView` then draws no description at all.
 */
export function ErrorState(props: StateViewProps) {
  return (
    <StateView
      tone="error"
      icon="alert-circle-outline"
      title="Something went wrong"
      description="Please try again. If this keeps happening, check your connection."
      {...withoutUndefined(props)}
    />
  );
}

/**
 * A caller may pass `description={undefined}` to ask for the default text, as `NotLoaded` does
 * when it isn't compact.
 */
export function ForbiddenState(props: StateViewProps) {
  return (
    <StateView
      tone="warning"
      icon="lock-outline"
      title="You don't have access"
      description="This screen isn't available for your role or store assignment."
      {...withoutUndefined(props)}
    />
  );
}

export function OfflineState(props: StateViewProps) {
  return (
    <StateView
      tone="warning"
      icon="wifi-off"
      title="You're offline"
      description="Reconnect to load the latest organization and store data."
      {...withoutUndefined(props)}
    />
  );
}

/**
 * The icon is taken out of the props and set after the spread, so both `undefined` and `null` end
 * up as the spinner. In the other presets `null` would replace the icon.
 */
export function LoadingState({ icon, ...props }: StateViewProps) {
  return (
    <StateView
      tone="neutral"
      title="Loading"
      description="Please wait a moment."
      {...withoutUndefined(props)}
      icon={icon ?? <Spinner />}
    />
  );
}

export function SessionExpiredState(props: StateViewProps) {
  return (
    <StateView
      tone="warning"
      icon="account-lock-outline"
      title="Session expired"
      description="Sign in again to continue."
      {...withoutUndefined(props)}
    />
  );
}

/** A prop passed as `undefined` must not replace the default text. */
function withoutUndefined(props: StateViewProps): StateViewProps {
  // Tests for `undefined` and nothing else, so `null`, `false` and an empty string still count as
  // choices of the caller. The copy is shallow: elements, styles and actions keep their identity.
  return Object.fromEntries(Object.entries(props).filter(([, value]) => value !== undefined));
}

const styles = StyleSheet.create({
  panel: { alignItems: 'center', gap: 16 },
  picture: { alignItems: 'center', justifyContent: 'center' },
  texts: { alignItems: 'center', gap: 6 },
  narrow: { maxWidth: 320 },
  centred: { textAlign: 'center' },
});
