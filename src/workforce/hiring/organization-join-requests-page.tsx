import { Alert } from 'react-native';
import { useSiteContext } from '@/core/session/site-context';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { ListPage } from '@/pages/list-page';
import type { JoinRequest } from '@/records/hiring';
import { hiringApi } from './api';
import { Candidate } from './candidate';
import { useHiringButtons, useOrgJoinRequests } from './queries';

/** The requests to join the organization. */
export function OrganizationJoinRequestsPage() {
  const orgId = useSiteContext().orgId ?? 0;
  const requests = useOrgJoinRequests(orgId);
  const { button, isSending } = useHiringButtons();

  const decisionButtons = ({ id }: JoinRequest, storeId: number | null) => {
    const approve = button(`approve-${id}`, () => hiringApi.approve(orgId, id, storeId ?? 0), {
      done: { title: 'Approved', message: 'Member seat created as pending onboarding.' },
      failed: { title: 'Join requests', message: 'Unable to approve join request.' },
    });
    const reject = button(`reject-${id}`, () => hiringApi.rejectRequest(orgId, id), {
      done: { title: 'Rejected', message: 'Join request rejected.' },
      failed: { title: 'Join requests', message: 'Unable to reject join request.' },
    });
    const askForStore = () => Alert.alert('Join requests', 'Select a store before approving.');
    return (
      <>
        <AppButton mode="outlined" {...reject}>
          Reject
        </AppButton>
        <AppButton mode="contained" {...approve} onPress={storeId ? approve.onPress : askForStore}>
          Approve
        </AppButton>
      </>
    );
  };

  return (
    <ListPage
      title="Join requests"
      header={{ hideCart: true }}
      list={requests}
      isSending={isSending}
      empty={{ title: 'No pending join requests.' }}
      row={(request) => {
        const { user_name, user_email, role_requested, invite_code_used, message } = request;
        return (
          <AppSurface gap={12}>
            <Candidate
              // The list reuses rows. The key keeps a chosen store from moving to the next request.
              key={request.id}
              name={user_name || user_email}
              facts={[
                [user_email, role_requested && `wants ${role_requested}`].filter(Boolean).join(' · '),
                invite_code_used && `Code: ${invite_code_used}`,
                message && `Message: ${message}`,
              ]}
              storeLabel="Assign store"
            >
              {(storeId) => decisionButtons(request, storeId)}
            </Candidate>
          </AppSurface>
        );
      }}
    />
  );
}
