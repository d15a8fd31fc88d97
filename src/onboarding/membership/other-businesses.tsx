import { useRouter } from 'expo-router';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useWriteReport } from '@/core/use-reported-write';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/button';
import { AppSurface } from '@/design/surface';
import { useOrganizations } from '@/organizations/queries';
import { useOrg } from '@/organizations/use-org';
import type { Organization } from '@/records/organization';

interface OtherBusinessesProps {
  /** Why this one can't be worked in. */
  reason: string;
  open: Organization[];
}

/** The way into another business, for people who can't work in this one. */
export function OtherBusinesses({ reason, open }: OtherBusinessesProps) {
  const router = useRouter();
  const { switchOrg } = useOrg();
  const report = useWriteReport();
  const [enter, isEntering] = useSingleAction((id: number) =>
    report(() => switchOrg(id), {
      failed: { title: 'Organization switch failed', message: 'Unable to switch organization.' },
      next: () => router.replace(APP_ROUTES.appIndex),
    }),
  );
  return (
    <AppSurface gap={12}>
      <Text variant="bodyMedium">{reason}</Text>
      {open.map(({ id, name }) => (
        <AppButton key={id} mode="outlined" disabled={isEntering} onPress={() => void enter(id)}>
          {`Open ${name}`}
        </AppButton>
      ))}
    </AppSurface>
  );
}

/** On the pages of a new member's set-up, for those who have work elsewhere. */
export function SetUpLater() {
  const here = useLocalAuth().user?.current_org?.id;
  const others = useOrganizations().data?.filter(({ id }) => id !== here);
  return others?.length ? <OtherBusinesses reason="You can finish this later." open={others} /> : null;
}
