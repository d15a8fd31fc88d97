import { useLocalSearchParams, useRouter } from 'expo-router';
import { routeId } from '@/core/requests/path-segment';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { AppSectionHeader } from '@/design/texts/section-header';
import { ListPage } from '@/pages/list-page';
import type { MemberTask } from '@/records/member-task';
import { useMyTasks } from './queries';
import { TaskCard } from './task-card';

/** The tasks of the signed-in member. */
export function MyTasksScreen() {
  const taskId = routeId(useLocalSearchParams().taskId);
  // A notification can open a task while this page is open. The key scrolls back to the top, where that task is shown.
  return <MyTasks key={taskId} taskId={taskId} />;
}

function MyTasks({ taskId }: { taskId: number }) {
  const router = useRouter();
  const tasks = useMyTasks();
  const chosen = tasks.data?.find(({ id }) => id === taskId);
  const card = (task: MemberTask, onOpen?: () => void) => (
    <TaskCard key={task.id} task={task} about={task.store_name} steps={['start', 'complete']} onOpen={onOpen} />
  );
  return (
    <ListPage
      title="My Tasks"
      list={tasks}
      intro={
        <>
          {chosen ? (
            <>
              <AppSectionHeader compact title="Task detail" />
              {card(chosen)}
            </>
          ) : null}
          <AppSectionHeader compact title="Assigned to me" />
        </>
      }
      row={(task) => card(task, () => router.push(workspaceRoutes.myTask(task.id)))}
      empty={{
        icon: 'clipboard-text-outline',
        title: 'No tasks have been assigned to you.',
        description: 'Tasks from your organization will show up here.',
      }}
    />
  );
}
