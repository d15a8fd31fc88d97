/*
 * Gives the kit's theme the type `AppTheme`, without a check at run time.
 */
import { useTheme as useKitTheme } from 'react-native-paper';
import type { AppTheme } from './theme';

export const useTheme = () => useKitTheme<AppTheme>();
