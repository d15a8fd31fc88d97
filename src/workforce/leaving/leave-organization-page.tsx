import { useNavigation, useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { Text } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useSiteContext } from '@/core/session/site-context';
import { useReportedWrite } from '@/core/use-reported-write';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { AppScrollScreen } from '@/design/page/screen';
import { useTheme } from '@/design/theme/use-theme';
import { Page } from '@/pages/page';
import { WhenLoaded } from '@/pages/when-loaded';
import type { LeaveRequest } from '@/records/leave-request';
import type { PartnerExitRequest } from '@/records/partner-exit';
import {
  type LeaveContract,
  leaveContractForRole,
  PARTNER_GOVERNANCE_EXPIRY_DAYS,
  partnerGovernanceExpiresAt,
} from '../governance-rules';
import { selectPendingExit, selectPendingLeaveForOrg } from '../leave-selection';
import { ExitForm } from './exit-form';
import { useExitDecision, useMyLeaveRequests, usePartnerExits, useWithdrawal } from './queries';
import { ResignationForm } from './resignation-form';

const FRAME = { title: 'Leave Organization', header: { hideActions: true } };

const PAGES: Record<LeaveContract, () => ReactNode> = {
  'owner-transfer': OwnerTransfer,
  'partner-exit': PartnerExit,
  resignation: Resignation,
};

/** Owners, partners and other members leave an organization in different ways. */
export function LeaveOrganizationPage() {
  const RolePage = PAGES[leaveContractForRole(usePermissions().role ?? '')];
  return <RolePage />;
}

function OwnerTransfer() {
  return <Page {...FRAME} blocked="Owners transfer ownership to a Partner instead of leaving the organization." />;
}

/** Opens the confirmation page, unless the user has already left the form. */
function useShowSubmitted() {
  const router = useRouter();
  const navigation = useNavigation();
  return () => {
    if (navigation.isFocused()) router.replace(APP_ROUTES.orgLeaveOrganizationSubmitted);
  };
}

function Resignation() {
  const requests = useMyLeaveRequests();
  const { orgId, currentOrg } = useSiteContext();
  const showSubmitted = useShowSubmitted();
  return (
    <WhenLoaded {...FRAME} query={requests} failed="Could not load">
      {(data) => {
        const pending = selectPendingLeaveForOrg(data, orgId, currentOrg?.name);
        return pending ? (
          <PendingResignation request={pending} />
        ) : (
          <ResignationForm frame={FRAME} onSubmitted={showSubmitted} />
        );
      }}
    </WhenLoaded>
  );
}

function PendingResignation({ request }: { request: LeaveRequest }) {
  const { colors } = useTheme();
  const { isEmployee } = usePermissions();
  const { currentOrg } = useSiteContext();
  const withdrawal = useWithdrawal();
  const [withdraw, isWithdrawing] = useReportedWrite(() => withdrawal.mutateAsync(request.id), {
    failed: { title: 'Leave Organization', message: 'Unable to withdraw request.', always: true },
  });
  const name = request.organization_name || currentOrg?.name || 'this organization';
  const lastDay = request.last_working_day || request.effective_last_day;
  return (
    <Pending
      title="Request pending"
      text={`Your request to leave ${name} is waiting for org leader review.`}
      action={isEmployee && { label: 'Withdraw Request', isBusy: isWithdrawing, run: withdraw }}
    >
      {lastDay ? (
        <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
          {`Last working date: ${lastDay}`}
        </Text>
      ) : null}
    </Pending>
  );
}

function PartnerExit() {
  const orgId = useSiteContext().orgId ?? 0;
  const exits = usePartnerExits(orgId);
  const showSubmitted = useShowSubmitted();
  return (
    <WhenLoaded {...FRAME} query={exits} failed="Could not load">
      {(data) => {
        const pending = selectPendingExit(data);
        return pending ? (
          <PendingExit orgId={orgId} exit={pending} />
        ) : (
          <ExitForm frame={FRAME} orgId={orgId} onSubmitted={showSubmitted} />
        );
      }}
    </WhenLoaded>
  );
}

function PendingExit({ orgId, exit }: { orgId: number; exit: PartnerExitRequest }) {
  const decision = useExitDecision(orgId);
  const [cancel, isCancelling] = useReportedWrite(() => decision.mutateAsync({ id: exit.id, decision: 'cancel' }), {
    failed: { title: 'Partner exit', message: 'Unable to cancel this request.', always: true },
  });
  const expiry = partnerGovernanceExpiresAt(exit.created_at ?? new Date()).toDateString();
  return (
    <Pending
      title="Partner exit pending"
      text={`This request expires after ${PARTNER_GOVERNANCE_EXPIRY_DAYS} days (${expiry}) unless the other party accepts.`}
      action={{ label: 'Cancel request', isBusy: isCancelling, run: cancel }}
    />
  );
}

interface PendingProps {
  title: string;
  text: string;
  action?: { label: string; isBusy: boolean; run: () => Promise<unknown> } | false;
  children?: ReactNode;
}

/** A request that waits for an answer. Until then the user can withdraw it. */
function Pending({ title, text, action, children }: PendingProps) {
  return (
    <Page {...FRAME}>
      <AppScrollScreen>
        <AppSurface gap={12}>
          <Text variant="titleMedium" role="heading">
            {title}
          </Text>
          <Text variant="bodyMedium">{text}</Text>
          {children}
          {action ? (
            <AppButton
              mode="outlined"
              loading={action.isBusy}
              disabled={action.isBusy}
              onPress={() => void action.run()}
            >
              {action.label}
            </AppButton>
          ) : null}
        </AppSurface>
      </AppScrollScreen>
    </Page>
  );
}
