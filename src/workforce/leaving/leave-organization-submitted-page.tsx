import { router } from 'expo-router';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { AppSurface } from '@/design/cards/surface';
import { AppScrollScreen } from '@/design/page/screen';
import { StateView } from '@/design/states/state-view';
import { Page } from '@/pages/page';

export function LeaveOrganizationSubmittedPage() {
  return (
    <Page title="Leave Organization" header={{ hideActions: true }}>
      <AppScrollScreen>
        <StateView
          contained
          tone="success"
          icon="check-circle"
          title="Request Submitted"
          description="Your request to leave this organization has been submitted successfully."
          footer={
            <AppSurface bordered={false} gap={4} style={{ width: '100%' }}>
              <Text variant="titleSmall" role="heading">
                What happens next?
              </Text>
              <Text variant="bodyMedium">
                The organization owner or admin will review your request. You can continue working until a decision is
                made.
              </Text>
            </AppSurface>
          }
          action={{ label: 'Back to Profile', onPress: () => router.dismissTo(APP_ROUTES.orgProfile) }}
        />
      </AppScrollScreen>
    </Page>
  );
}
