import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { firstParam } from '@/core/requests/path-segment';
import { AppSurface } from '@/design/cards/surface';
import { AppColumn } from '@/design/page/above-navigation-bar';
import { AppScrollScreen } from '@/design/page/screen';
import { Spinner } from '@/design/states/spinner';
import { StateView } from '@/design/states/state-view';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import { useSaleQrLookup } from '../queries';
import { receiptFacts } from './receipt-facts';

/** The link names no known receipt. */
const REFUSALS = [400, 404];

/** The public page that says whether a receipt is genuine. */
export function ReceiptVerificationPage() {
  const { token } = useLocalSearchParams<{ token?: string | string[] }>();
  const link = firstParam(token)?.trim() ?? '';
  return (
    <AppColumn>
      {link ? <Verification link={link} /> : <Notice icon="link-variant-off" title="Invalid receipt link" />}
    </AppColumn>
  );
}

function Verification({ link }: { link: string }) {
  const { colors } = useTheme();
  const { data, error, isFetching, isPending, refetch } = useSaleQrLookup(link);
  const muted = { color: colors.onSurfaceVariant };

  if (isFetching || isPending) {
    return (
      <View style={styles.middle} aria-live="polite">
        <Spinner size="large" />
        <Text variant="bodyMedium">Verifying receipt…</Text>
      </View>
    );
  }
  const again = { label: 'Try again', mode: 'outlined', onPress: () => void refetch() } as const;
  // Only a 404 means that a receipt is unknown.
  const isRefused = REFUSALS.includes(getQueryErrorStatus(error) ?? 0);
  if (error && !isRefused) {
    return (
      <Notice
        icon="wifi-off"
        title="Receipt not checked"
        description="The receipt may still be genuine. Check your connection and try again."
        action={again}
      />
    );
  }
  if (error || !data) {
    return (
      <Notice
        icon="file-search-outline"
        title="Receipt not verified"
        description="This verification link is invalid or does not match an issued QR-enabled Kelvaro document."
        action={again}
      />
    );
  }
  return (
    <AppScrollScreen>
      <View style={styles.heading}>
        <Text variant="headlineSmall" role="heading">
          Verified Kelvaro receipt
        </Text>
        <Text variant="bodyMedium" style={muted}>
          This document matches a receipt record issued through Kelvaro.
        </Text>
      </View>
      <AppSurface padding={{ horizontal: 16 }}>
        {receiptFacts(data).map(([label, value], index) => (
          <View key={label}>
            {index ? <Divider /> : null}
            <View style={styles.row}>
              <ValueRow label={label} value={value} />
            </View>
          </View>
        ))}
      </AppSurface>
      <Text variant="bodySmall" style={[styles.centred, muted]}>
        Customer personal details are intentionally not displayed on this public verification page.
      </Text>
    </AppScrollScreen>
  );
}

const Notice = (props: Parameters<typeof StateView>[0]) => (
  <View style={styles.middle} aria-live="polite">
    <StateView tone="warning" {...props} />
  </View>
);

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16 },
  heading: { gap: 4 },
  row: { paddingVertical: 12 },
  centred: { textAlign: 'center' },
});
