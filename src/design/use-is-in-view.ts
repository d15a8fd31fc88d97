import { IsFocusedContext } from 'expo-router/build/react-navigation/core/useIsFocused';
import { use } from 'react';

/** True while the page is the one that shows, and where there is no navigator, as in a sheet above all pages. */
export const useIsInView = (): boolean => use(IsFocusedContext) ?? true;
