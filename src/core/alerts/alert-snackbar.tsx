import { StyleSheet, View } from 'react-native';
import { Icon, IconButton, Text, TouchableRipple, useTheme } from 'react-native-paper';
import type { AlertRecord } from './alert-context';
import { alertLook } from './alert-look';

interface AlertSnackbarProps {
  alert: AlertRecord;
  onDismiss: () => void;
  bottomInset: number;
}

export function AlertSnackbar({ alert, onDismiss, bottomInset }: AlertSnackbarProps) {
  const { colors, dark } = useTheme();
  const { title, message, variant, action } = alert;
  const { icon, backgroundColor, color } = alertLook(colors, variant);
  const borderColor = dark ? 'rgba(255,255,255,0.16)' : 'rgba(0,0,0,0.12)';

  return (
    <View style={[styles.place, { paddingBottom: bottomInset + 12 }]}>
      <View style={[styles.card, { backgroundColor, borderColor }]}>
        <Icon source={icon} size={22} color={color} />
        <View role="alert" aria-live={variant === 'error' ? 'assertive' : 'polite'} style={styles.texts}>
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
          <TouchableRipple role="button" onPress={() => action.onPress?.()} style={styles.action}>
            <Text variant="labelLarge" style={[styles.bold, { color }]}>
              {action.label}
            </Text>
          </TouchableRipple>
        ) : null}
        <IconButton
          icon="close"
          size={20}
          iconColor={color}
          onPress={onDismiss}
          accessibilityLabel="Dismiss"
          style={styles.close}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { paddingHorizontal: 12, alignItems: 'center', pointerEvents: 'box-none' },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    maxWidth: 560,
    minHeight: 56,
    paddingLeft: 16,
    paddingRight: 4,
    paddingVertical: 4,
    borderRadius: 14,
    borderWidth: 1,
    boxShadow: '0 4px 16px rgba(0,0,0,0.18)',
  },
  texts: { flex: 1, paddingHorizontal: 12, paddingVertical: 8, gap: 2 },
  bold: { fontWeight: '700' },
  action: {
    minWidth: 44,
    minHeight: 44,
    maxWidth: 120,
    paddingHorizontal: 8,
    justifyContent: 'center',
    borderRadius: 8,
  },
  close: { width: 44, height: 44, margin: 0 },
});
