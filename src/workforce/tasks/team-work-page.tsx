import { usePermissions } from '@/core/permissions/use-permissions';
import { ForbiddenState } from '@/design/states/state-view';
import { AppSectionHeader } from '@/design/texts/section-header';
import { ListPage } from '@/pages/list-page';
import { AssignTask } from './assign-task';
import { useTeamTasks } from './queries';
import { TaskCard } from './task-card';

/** Leaders assign tasks to members here, and approve finished ones. */
export function OrganizationTeamWorkPage() {
  const { isOrgLead } = usePermissions();
  const tasks = useTeamTasks(isOrgLead);
  return (
    <ListPage
      title="Team tasks"
      header={{ hideCart: true }}
      blocked={
        !isOrgLead && (
          <ForbiddenState title="Org leaders only" description="Task review is limited to Owner and Partner." />
        )
      }
      list={tasks}
      intro={
        <>
          <AssignTask />
          <AppSectionHeader compact title="Open tasks" />
        </>
      }
      row={(task) => <TaskCard key={task.id} task={task} about={task.assignee_name} steps={['approve', 'cancel']} />}
      empty={{ title: 'No team tasks to review.', description: 'Tasks that you assign show here.' }}
    />
  );
}
