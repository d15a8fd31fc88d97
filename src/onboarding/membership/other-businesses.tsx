import { useRouter } from 'expo-router';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { lossText } from '@/core/routes/start-up-routing';
import { useWriteReport } from '@/core/use-reported-write';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/button';
import { AppSurface } from '@/design/surface';
import { useOrg } from '@/organizations/use-org';
import type { CurrentOrganization, Organization } from '@/records/organization';
import { useCheckedChange } from '@/settings/use-checked-change';

interface OtherBusinessesProps {
  closed: CurrentOrganization;
  open: Organization[];
}

/** Whoever is barred from one business can go on in another one of theirs. */
export function OtherBusinesses({ closed, open }: OtherBusinessesProps) {
  const router = useRouter();
  const { switchOrg } = useOrg();
  const checked = useCheckedChange();
  const report = useWriteReport();
  const [enter, isEntering] = useSingleAction((id: number) =>
    report(() => checked(switchOrg(id), ({ current_org }) => current_org?.id === id), {
      failed: { title: 'Organization switch failed', message: 'Unable to switch organization.' },
      next: () => router.replace(APP_ROUTES.appIndex),
    }),
  );
  return (
    <AppSurface gap={12} style={styles.card}>
      <Text variant="bodyMedium">{lossText(closed.name, closed.membership_status === 'suspended')}</Text>
      {open.map(({ id, name }) => (
        <AppButton key={id} mode="outlined" disabled={isEntering} onPress={() => void enter(id)}>
          {`Open ${name}`}
        </AppButton>
      ))}
    </AppSurface>
  );
}

const styles = StyleSheet.create({ card: { margin: 16, marginBottom: 0 } });
