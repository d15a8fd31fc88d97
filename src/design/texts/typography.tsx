/*
 * Offers the kit's text as named title and headline components. Each passes a default variant, and
 * all but the smallest title also a font, to one shared component that adds the theme's colour.
 * The caller's props are spread after these defaults.
 */
import type { ComponentProps } from 'react';
import type { TextStyle } from 'react-native';
import { Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';

type TextProps = ComponentProps<typeof Text>;
type Variant = NonNullable<TextProps['variant']>;

type AppTextProps = TextProps & { ownVariant: Variant; ownFont?: TextStyle };

/** React Native Paper's text in the app's font weight. A variant or a theme sets its own. */
function AppText({ ownVariant, ownFont, variant, theme, style, ...rest }: AppTextProps) {
  const { colors } = useTheme();
  // A given `theme` drops both the colour and the font, a given `variant` only the font:
  // `TitleLGText` with `variant="bodySmall"` keeps the colour, but not weight 600 and size 20.
  const own = theme ? null : [{ color: colors.onBackground }, variant ? null : ownFont];
  // The caller's `style` comes after the own one, so it wins.
  return <Text variant={variant ?? ownVariant} theme={theme} style={[own, style]} {...rest} />;
}

const TITLE: TextStyle = { fontWeight: '600' };
const LARGE_TITLE: TextStyle = { fontWeight: '600', fontSize: 20 };
const HEADLINE: TextStyle = { fontWeight: '700' };

export const TitleSMText = (props: TextProps) => <AppText ownVariant="titleSmall" {...props} />;
export const TitleMDText = (props: TextProps) => <AppText ownVariant="titleMedium" ownFont={TITLE} {...props} />;
export const TitleLGText = (props: TextProps) => <AppText ownVariant="titleLarge" ownFont={LARGE_TITLE} {...props} />;
/**
 * Shares its variant with `TitleLGText`, but keeps that variant's font size instead of 20.
 */
export const TitleXLText = (props: TextProps) => <AppText ownVariant="titleLarge" ownFont={TITLE} {...props} />;
export const HeadlineSMText = (props: TextProps) => (
  <AppText ownVariant="headlineSmall" ownFont={HEADLINE} {...props} />
);
export const HeadlineMDText = (props: TextProps) => (
  <AppText ownVariant="headlineMedium" ownFont={HEADLINE} {...props} />
);
export const HeadlineLGText = (props: TextProps) => (
  <AppText ownVariant="headlineLarge" ownFont={HEADLINE} {...props} />
);
