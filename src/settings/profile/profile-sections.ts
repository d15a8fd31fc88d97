import { useIsFocused } from 'expo-router';
import { useDeferredValue } from 'react';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES, type AppPage, type RouteParams, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import type { ListRowProps } from '@/design/lists/list-row';
import { canAccept } from '@/onboarding/membership/invitation-texts';
import { usePendingInvitations } from '@/onboarding/membership/queries';
import { useOrgInfo } from '@/organizations/use-org';
import { useStore } from '@/stores/use-store';
import { useAskToSignOut } from '../ask-to-sign-out';

export type ProfileSheet = 'organization' | 'store' | 'profile';

/** The profile's links, by section, without those that this user can't use. */
export function useProfileSections(openSheet: (sheet: ProfileSheet) => void) {
  const askToSignOut = useAskToSignOut();
  const { can, isEmployee, isPartner } = usePermissions();
  const { orgId, currentOrg, organizations } = useOrgInfo();
  const { currentStore } = useStore();
  // Reloaded whenever the page opens, after its first drawing.
  const received = usePendingInvitations({ enabled: useDeferredValue(useIsFocused()), isQuiet: true }).data ?? [];
  const invitations = received.filter((invitation) => canAccept(invitation)).length;

  const leadingTo = (path: AppPage, row: ListRowProps, params?: RouteParams): ListRowProps => ({
    ...row,
    onPress: () => goTo(routeHref(path, params)),
  });

  const sections: { title: string; rows: (ListRowProps | false)[] }[] = [
    {
      title: 'Workspace',
      rows: [
        invitations > 0 &&
          leadingTo(APP_ROUTES.orgInvitations, {
            icon: 'mail-outline',
            title: 'Invitations',
            value: String(invitations),
            description: 'Join another organization',
          }),
        isEmployee && {
          icon: 'storefront-outline',
          title: 'Assigned store',
          value: currentStore?.name || 'Not assigned',
          description: currentStore
            ? 'Switch among stores assigned to you'
            : 'You are not currently assigned to a store.',
          onPress: () => openSheet('store'),
        },
        isEmployee &&
          leadingTo(APP_ROUTES.orgMyTasks, {
            icon: 'checkbox-outline',
            title: 'My tasks',
            description: 'Start and complete assigned work',
          }),
        !isEmployee &&
          leadingTo(APP_ROUTES.orgManagerOrganization, {
            icon: 'business-outline',
            title: 'Organization',
            description: 'View organization profile',
          }),
        (!isEmployee || organizations.length > 1) && {
          icon: 'swap-horizontal-outline',
          title: 'Switch organization',
          value: currentOrg?.name || 'Select organization',
          description: 'Change current organization',
          onPress: () => openSheet('organization'),
        },
        !isEmployee && {
          icon: 'person-circle-outline',
          title: 'Edit profile',
          description: 'Update your personal details',
          onPress: () => openSheet('profile'),
        },
      ],
    },
    {
      title: 'Finance',
      rows: [
        leadingTo(APP_ROUTES.orgAffiliate, {
          icon: 'gift-outline',
          title: 'Refer & Earn',
          description: 'Share your code and earn commissions',
        }),
        leadingTo(APP_ROUTES.orgWallet, {
          icon: 'wallet-outline',
          title: 'Wallet',
          description: 'Balance, withdrawals and bank accounts',
        }),
      ],
    },
    {
      title: 'Business',
      rows: [
        can('view_suppliers') &&
          leadingTo(APP_ROUTES.orgManagerSuppliers, {
            icon: 'git-network-outline',
            title: 'Suppliers',
            description: 'Find suppliers, manage connections and purchase orders',
          }),
        can('view_expenses') &&
          leadingTo(APP_ROUTES.orgManagerExpenses, {
            icon: 'cash-outline',
            title: 'Expenses',
            description: 'Track operating expenses, budgets and recurring reminders',
          }),
        can('manage_org') &&
          leadingTo(
            APP_ROUTES.orgManagerOrganizationReceiptTemplates,
            {
              icon: 'document-outline',
              title: 'Receipt Templates',
              description: 'Create and manage receipt templates for your sales records',
            },
            { orgId },
          ),
      ],
    },
    {
      title: 'Help',
      rows: [
        can('use_ai_chat') &&
          leadingTo(APP_ROUTES.orgManagerAi, {
            icon: 'chatbox-outline',
            title: 'AI Assistant',
            description: 'Chat, recommendations, and org memory grounded in your data',
          }),
        leadingTo(APP_ROUTES.orgSupport, {
          icon: 'help-buoy-outline',
          title: 'Support',
          description: 'Contact support or submit a ticket',
        }),
      ],
    },
    {
      title: 'Account',
      rows: [
        (isEmployee || isPartner) &&
          leadingTo(APP_ROUTES.orgLeaveOrganization, {
            icon: 'exit-outline',
            title: 'Leave organization',
            description: isPartner ? 'Request a mutual-consent partner exit' : 'Submit a request for org leader review',
          }),
        {
          icon: 'log-out-outline',
          title: 'Logout',
          description: 'Sign out from this device',
          error: true,
          onPress: () => void askToSignOut(),
        },
      ],
    },
  ];
  return sections
    .map(({ title, rows }) => ({ title, rows: rows.filter((row) => row !== false) }))
    .filter(({ rows }) => rows.length > 0);
}
