import { useRouter } from 'expo-router';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useWriteReport } from '@/core/use-reported-write';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { useOrganizations } from '@/organizations/queries';
import { useOrg } from '@/organizations/use-org';
import type { Organization } from '@/records/organization';

interface OtherBusinessesProps {
  /** Why the user can't work in the current business. */
  reason: string;
  businesses: Organization[];
}

/** Opens another business of a user who can't work in the current one. */
export function OtherBusinesses({ reason, businesses }: OtherBusinessesProps) {
  const router = useRouter();
  const { switchOrg } = useOrg();
  const report = useWriteReport();
  const [open, isOpening] = useSingleAction((id: number) =>
    report(() => switchOrg(id), {
      failed: { title: 'Organization switch failed', message: 'Unable to switch organization.' },
      next: () => router.replace(APP_ROUTES.appIndex),
    }),
  );
  return (
    <AppSurface gap={12}>
      <Text variant="bodyMedium">{reason}</Text>
      {businesses.map(({ id, name }) => (
        <AppButton key={id} mode="outlined" disabled={isOpening} onPress={() => void open(id)}>
          {`Open ${name}`}
        </AppButton>
      ))}
    </AppSurface>
  );
}

/** Lets a new member with several businesses leave the set-up for now. */
export function SetUpLater() {
  const currentId = useLocalAuth().user?.current_org?.id;
  const others = useOrganizations().data?.filter(({ id }) => id !== currentId);
  return others?.length ? <OtherBusinesses reason="You can finish this later." businesses={others} /> : null;
}
