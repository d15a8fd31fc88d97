/*
 * Asks for confirmation in a `CustomDialog` with an optional description and one button that runs
 * `onConfirm`. It holds no state: the caller sets `visible` and `loading`, and `onHide` is only
 * handed on to the dialog.
 */
import { Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';
import { CustomDialog } from '@/design/windows/custom-dialog';

type ConfirmDialogProps = {
  visible: boolean;
  onHide: () => void;
  title: string;
  description?: string;
  confirmLabel?: string;
  onConfirm: () => void;
  loading?: boolean;
  /**
   * Changes only the colour of the description, so it has no effect without one.
   */
  destructive?: boolean;
};

export function ConfirmDialog({
  visible,
  onHide,
  title,
  description,
  confirmLabel = 'Confirm',
  onConfirm,
  loading = false,
  destructive = false,
}: ConfirmDialogProps) {
  const { colors } = useTheme();
  return (
    <CustomDialog
      visible={visible}
      onHide={onHide}
      title={title}
      content={
        description ? (
          <Text variant="bodyMedium" style={{ color: destructive ? colors.error : colors.onSurfaceVariant }}>
            {description}
          </Text>
        ) : null
      }
      okButton={{ label: confirmLabel, onPress: onConfirm, loading }}
    />
  );
}
