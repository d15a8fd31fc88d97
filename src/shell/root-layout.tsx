import { PersistQueryClientProvider } from '@tanstack/react-query-persist-client';
import { Slot, useNavigationContainerRef } from 'expo-router';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { ReferralCaptureListener } from '@/affiliate/referral-capture-listener';
import { AlertProvider } from '@/core/alerts/alert-provider';
import { createQueryClient, persistOptions } from '@/core/cache/query-client';
import '@/core/formats/dayjs-plugins';
import { installApiPerformanceInstrumentation } from '@/core/requests/instrumentation';
import { setNavigation } from '@/core/routes/open-pages';
import { ignoresSecondTap } from '@/design/buttons/second-tap';
import { KitProvider } from '@/design/theme/kit-provider';
import { ThemeProvider } from '@/design/theme/theme-provider';
import { SignInServiceProvider } from '@/device/sign-in-service';
import { deleteLeftOver } from '@/device/temporary-files';
import { StoreProvider } from '@/products/form/product-draft';
import { LocalAuthProvider } from './session/local-auth-provider';

installApiPerformanceInstrumentation();

export const queryClient = createQueryClient();

/** Long after the start, so as not to slow it down. */
const TIDYING_AFTER_MS = 60_000;

/** The providers of the whole app. Each one may use those outside it. */
export function RootLayout() {
  setNavigation(useNavigationContainerRef());
  useEffect(() => {
    const timer = setTimeout(() => void deleteLeftOver().catch(console.warn), TIDYING_AFTER_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <SafeAreaProvider initialMetrics={initialWindowMetrics}>
      <SignInServiceProvider>
        <GestureHandlerRootView style={styles.fill} {...ignoresSecondTap}>
          <PersistQueryClientProvider client={queryClient} persistOptions={persistOptions}>
            <AlertProvider>
              <LocalAuthProvider>
                <ReferralCaptureListener />
                <StoreProvider>
                  <ThemeProvider>
                    <KitProvider>
                      <Slot />
                    </KitProvider>
                  </ThemeProvider>
                </StoreProvider>
              </LocalAuthProvider>
            </AlertProvider>
          </PersistQueryClientProvider>
        </GestureHandlerRootView>
      </SignInServiceProvider>
    </SafeAreaProvider>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
