import { useIsFocused } from 'expo-router';
import { usePermissions } from '@/core/permissions/use-permissions';
import { EmptyState } from '@/design/states/empty-state';
import { MemberList } from '@/organizations/members/member-list';
import { InsteadOfData } from '@/pages/instead-of-data';
import { useStoreMembers } from '../queries';

export function EmployeesTab({ storeId }: { storeId: number }) {
  const employees = useStoreMembers(storeId, useIsFocused());
  const { can } = usePermissions();
  return (
    <MemberList members={employees.data} source="store" storeId={storeId}>
      {employees.data ? (
        employees.data.length === 0 &&
        (can('manage_org_members') ? (
          <EmptyState
            icon="account-group-outline"
            title="No employees invited yet"
            description="Get started by inviting your first employee."
          />
        ) : (
          <EmptyState icon="account-group-outline" title="No employees have been invited yet." description="" />
        ))
      ) : (
        <InsteadOfData query={employees} />
      )}
    </MemberList>
  );
}
