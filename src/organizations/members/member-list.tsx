import type { ReactElement, ReactNode } from 'react';
import { aliasDate } from '@/core/formats/dates';
import { getUserName } from '@/core/formats/people';
import { capitalizeStr } from '@/core/formats/text';
import { roleName } from '@/core/permissions/roles';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Chip2 } from '@/design/texts/chip';
import { TabContent } from '@/pages/tabbed-page';
import type { OrganizationMember } from '@/records/organization';

type MemberListProps = {
  members?: OrganizationMember[];
  /** Decides whether a member's page shows the organization or the store. */
  source: 'organization' | 'store';
  storeId?: number;
  /** Shown above the members. */
  children?: ReactNode;
  /** Shown below the members. */
  end?: ReactElement;
};

/** The members of an organization or of a store, as a tab of its page. */
export function MemberList({ members = [], source, storeId, children, end }: MemberListProps) {
  const ownId = useLocalAuth().user?.id;
  return (
    <TabContent
      rows={members.filter(({ user, role }) => user && role)}
      row={(member) => (
        <MemberCard
          member={member}
          isOwn={member.user.id === ownId}
          onPress={() => goTo(workspaceRoutes.member(member.id, source, storeId))}
        />
      )}
      end={end}
    >
      {children}
    </TabContent>
  );
}

type MemberCardProps = { member: OrganizationMember; isOwn: boolean; onPress: () => void };

/** The labels of members who are not active. */
const STATUS_LABELS: Partial<Record<string, string>> = { suspended: 'Suspended', resigning: 'Leaving' };

function MemberCard({ member: { user, role, status, joined_at }, isOwn, onPress }: MemberCardProps) {
  const name = isOwn ? 'You' : getUserName(user);
  const statusLabel = STATUS_LABELS[status?.toLowerCase() ?? ''];
  const facts = [capitalizeStr(roleName(role)), joined_at && `Joined ${aliasDate(joined_at, true)}`];
  return (
    <AppSurface padding={{ horizontal: 16 }}>
      <ListRow
        title={name}
        description={facts.filter(Boolean).join('  •  ')}
        iconComponent={<KvrImage purpose="avatar" size="md" preview={false} source={user.photo} fallbackLabel={name} />}
        right={statusLabel ? <Chip2 size="xs" label={statusLabel} themeColor="warningContainer" /> : null}
        onPress={onPress}
        last
      />
    </AppSurface>
  );
}
