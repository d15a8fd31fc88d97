import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native';
import { useTheme } from '@/design/theme/use-theme';

const SIZES = { small: 24, large: 48 };

/** The system's spinner. React Native Paper's would render every frame, even when hidden. */
export function Spinner({ size = 'small', ...props }: ActivityIndicatorProps) {
  const { colors } = useTheme();
  return <ActivityIndicator color={colors.primary} {...props} size={typeof size === 'number' ? size : SIZES[size]} />;
}
