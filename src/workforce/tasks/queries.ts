import { useGatedQuery } from '@/core/query-hooks';
import { useSiteContext } from '@/core/session/site-context';
import { useWrite } from '@/core/use-write';
import type { MemberTask, MemberTaskRequest } from '@/records/member-task';
import { workforceApi } from '../api';
import { isMemberPerformance } from '../member/queries';

// Not under the organization's key: each sale reloads everything there, and Home would load the tasks again.
const taskKeys = {
  all: (orgId: number) => ['tasks', orgId],
  mine: (orgId: number) => ['tasks', orgId, 'mine'],
  team: (orgId: number) => ['tasks', orgId, 'team'],
};

const useOrgId = () => useSiteContext().orgId ?? 0;

// Colleagues change tasks on other phones, so the lists load whenever they open.
const staleTime = 0;

export function useMyTasks() {
  const orgId = useOrgId();
  return useGatedQuery({
    queryKey: taskKeys.mine(orgId),
    queryFn: workforceApi.listMyTasks,
    staleTime,
    enabled: orgId,
  });
}

export function useTeamTasks(enabled: boolean) {
  const orgId = useOrgId();
  return useGatedQuery({
    queryKey: taskKeys.team(orgId),
    queryFn: () => workforceApi.listOrgTasks(orgId),
    staleTime,
    enabled: orgId && enabled,
  });
}

const staleAfterChange = (orgId: number) => [taskKeys.all(orgId), isMemberPerformance];

export function useAssignTask() {
  const orgId = useOrgId();
  return useWrite({
    send: (task: MemberTaskRequest) => workforceApi.createOrgTask(orgId, task),
    stale: staleAfterChange(orgId),
  });
}

const STEPS = {
  start: (_: number, taskId: number) => workforceApi.startMyTask(taskId),
  complete: (_: number, taskId: number) => workforceApi.completeMyTask(taskId),
  approve: workforceApi.approveOrgTask,
  cancel: workforceApi.cancelOrgTask,
};

export type TaskStep = keyof typeof STEPS;

/** Shown before the reload. After an approval or a cancellation, the backend decides on the status. */
const NEXT_STATUS: Partial<Record<TaskStep, string>> = { start: 'in_progress', complete: 'completed' };

export function useTaskStep() {
  const orgId = useOrgId();
  return useWrite({
    send: ({ taskId, step }: { taskId: number; step: TaskStep }) => STEPS[step](orgId, taskId),
    stale: staleAfterChange(orgId),
    patch: (cache, _, { taskId, step }) =>
      cache.setQueriesData<MemberTask[]>({ queryKey: taskKeys.all(orgId) }, (tasks) =>
        tasks?.map((task) => (task.id === taskId ? { ...task, status: NEXT_STATUS[step] ?? task.status } : task)),
      ),
  });
}
