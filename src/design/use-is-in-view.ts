import { IsFocusedContext } from 'expo-router/build/react-navigation/core/useIsFocused';
import { use } from 'react';

/** Whether this page is the open one. Always true outside a navigator, as in a sheet above all pages. */
export const useIsInView = (): boolean => use(IsFocusedContext) ?? true;
