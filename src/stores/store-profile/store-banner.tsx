import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { getMediaUrl } from '@/core/formats/media';
import { Can } from '@/core/permissions/can';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { AppButton } from '@/design/buttons/button';
import { useTheme } from '@/design/theme/use-theme';

/** Pictures that have faded in already. Each tab renders the banner again, and it must not fade in again. */
const seen = new Set<string | null>();

/** The picture of a store, or a button to upload one. */
export function StoreBanner({ storeId, banner }: { storeId: number; banner: string | null }) {
  const { colors } = useTheme();
  const [fadeMs] = useState(() => (seen.has(banner) ? 0 : 1000));
  if (banner) {
    return (
      <Image
        source={{ uri: getMediaUrl(banner) }}
        contentFit="cover"
        transition={fadeMs}
        onLoad={() => seen.add(banner)}
        style={[styles.picture, { backgroundColor: colors.infoContainer }]}
      />
    );
  }
  return (
    <View style={[styles.none, { backgroundColor: colors.elevation.level2 }]}>
      <Text variant="bodyMedium">No Store Banner</Text>
      <Can permission="manage_store" storeId={storeId}>
        <AppButton size="sm" mode="outlined" icon="camera" onPress={() => goTo(workspaceRoutes.storeForm(storeId))}>
          Upload your store forefront
        </AppButton>
      </Can>
    </View>
  );
}

const styles = StyleSheet.create({
  picture: { height: 120 },
  none: { height: 100, alignItems: 'center', justifyContent: 'center', gap: 8 },
});
