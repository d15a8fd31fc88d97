import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { alertLook } from '@/core/alerts/alert-look';
import { AppButton } from '@/design/buttons/button';
import { IconButton } from '@/design/buttons/icon-button';
import { Glyph } from '@/design/pictures/glyph';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';

interface BannerAlertProps {
  alert: {
    title?: string;
    message: string;
    /** "error", "success", "info" or another colour of the theme. */
    variant?: string;
    action?: { label: string; onPress: () => void };
  };
  onDismiss?: () => void;
}

/** A raised card that asks for attention. */
export function BannerAlert({ alert, onDismiss }: BannerAlertProps) {
  const { title, message, variant, action } = alert;
  const { colors } = useTheme();
  const { icon, backgroundColor, color } = alertLook(colors, variant);
  return (
    <View role="alert" style={[styles.card, { backgroundColor }]}>
      <Glyph name={icon} size={20} color={color} />
      <View style={styles.texts}>
        {title ? (
          <Text variant="titleSmall" style={[styles.bold, { color }]}>
            {title}
          </Text>
        ) : null}
        <Text variant="bodyMedium" style={{ color }}>
          {message}
        </Text>
      </View>
      {action?.label ? (
        <AppButton compact onPress={action.onPress} textStyle={[styles.bold, { color }]}>
          {action.label}
        </AppButton>
      ) : null}
      {onDismiss ? (
        <IconButton icon="close" size={20} iconColor={color} accessibilityLabel="Dismiss" onPress={onDismiss} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: KELVARO_TOKENS.radius.card,
    boxShadow: '0px 4px 12px rgba(0,0,0,0.12)',
    pointerEvents: 'box-none',
  },
  texts: { flex: 1, minWidth: 0 },
  bold: { fontWeight: '700' },
});
