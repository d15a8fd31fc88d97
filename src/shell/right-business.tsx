import { useGlobalSearchParams, useSegments } from 'expo-router';
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { routeId } from '@/core/requests/path-segment';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { leavePage } from '@/core/routes/leave-page';
import { useLocalAuth } from '@/core/session/auth-context';
import { useWriteReport } from '@/core/use-reported-write';
import { useTheme } from '@/design/theme/use-theme';
import { useOrganizations } from '@/organizations/queries';
import { useOrg } from '@/organizations/use-org';
import type { Organization } from '@/records/organization';
import { useCheckedChange } from '@/settings/use-checked-change';

/**
 * A notification, a link or a scanned receipt may lead into another business of the user. Within this one the page would
 * show its money in the wrong currency, so it stays covered until they have switched.
 */
export function RightBusiness({ children }: { children: ReactNode }) {
  const { user } = useLocalAuth();
  const params = useGlobalSearchParams();
  // A tab shows the store where the user works, whatever it was once opened with.
  const isTab = useSegments().some((segment) => segment === '(tabs)');
  const storeId = isTab ? 0 : routeId(params.storeId);
  const isKnown = !storeId || user?.current_org?.stores?.some(({ id }) => id === storeId);
  return (
    <View style={styles.fill}>
      {children}
      {isKnown ? null : <UnknownStore key={storeId} storeId={storeId} />}
    </View>
  );
}

function UnknownStore({ storeId }: { storeId: number }) {
  const { user } = useLocalAuth();
  const { colors } = useTheme();
  const { data, isLoading } = useOrganizations();
  const hereId = user?.current_org?.id;
  const owner = data?.find(({ stores }) => stores?.some(({ id }) => id === storeId));
  const isElsewhere = owner !== undefined && owner.id !== hereId;
  if (!isLoading && !isElsewhere) return null;
  return (
    <View style={[StyleSheet.absoluteFill, { backgroundColor: colors.background }]}>
      {isElsewhere ? <SwitchOffer organization={owner} storeId={storeId} /> : null}
    </View>
  );
}

function SwitchOffer({ organization, storeId }: { organization: Organization; storeId: number }) {
  const { switchOrg } = useOrg();
  const checked = useCheckedChange();
  const report = useWriteReport();
  const offer = useEffectEvent(async () => {
    const { id, name } = organization;
    const hasMoved = await report(() => checked(switchOrg(id, storeId), ({ current_org }) => current_org?.id === id), {
      ask: {
        title: 'Switch Organization',
        message: `This belongs to ${name}, another business of yours. Switch there to open it?`,
        confirmLabel: 'Switch',
      },
      failed: { title: 'Organization switch failed', message: 'Unable to switch organization.' },
    });
    if (!hasMoved) leavePage(APP_ROUTES.workspaceHome);
  });
  useEffect(() => void offer(), []);
  return null;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
