import { isMemberList } from '@/core/cache/stale-keys';
import { useGatedQuery } from '@/core/query-hooks';
import { useSiteContext } from '@/core/workspace/site-context';
import { type Stale, useWrite } from '@/old/use-write';
import type { MemberTask, MemberTaskRequest } from '@/records/member-task';
import { workforceApi } from '../api';
import { isMemberPerformance } from '../member/queries';

// Not below the organization, which every sale makes stale: Home would ask for the tasks after each.
export const TASKS = ['tasks'];
const taskKeys = {
  all: (orgId: number) => [...TASKS, orgId],
  mine: (orgId: number) => [...TASKS, orgId, 'mine'],
  team: (orgId: number) => [...TASKS, orgId, 'team'],
};

const useOrgId = () => useSiteContext().orgId ?? 0;

/** For a page, which asks whenever it opens: the others take their steps on other phones. */
const ALWAYS_ANEW = { staleTime: 0 };

export function useMyTasks(enabled = true) {
  const orgId = useOrgId();
  return useGatedQuery({
    ...ALWAYS_ANEW,
    queryKey: taskKeys.mine(orgId),
    queryFn: workforceApi.listMyTasks,
    enabled: orgId && enabled,
  });
}

export function useTeamTasks(enabled: boolean) {
  const orgId = useOrgId();
  return useGatedQuery({
    ...ALWAYS_ANEW,
    queryKey: taskKeys.team(orgId),
    queryFn: () => workforceApi.listOrgTasks(orgId),
    enabled: orgId && enabled,
  });
}

const staleAfterChange = (orgId: number): Stale[] => [taskKeys.all(orgId), isMemberPerformance];

export function useAssignTask() {
  const orgId = useOrgId();
  return useWrite({
    send: (task: MemberTaskRequest) => workforceApi.createOrgTask(orgId, task),
    stale: staleAfterChange(orgId),
    // Its member may have left.
    doubtful: [isMemberList],
  });
}

const STEPS = {
  start: { send: (_: number, taskId: number) => workforceApi.startMyTask(taskId), leadsTo: 'in_progress' },
  complete: { send: (_: number, taskId: number) => workforceApi.completeMyTask(taskId), leadsTo: 'completed' },
  approve: { send: workforceApi.approveOrgTask, leadsTo: 'approved' },
  cancel: { send: workforceApi.cancelOrgTask, leadsTo: 'cancelled' },
};

export type TaskStep = keyof typeof STEPS;

/** Shows at once, however slow the line. Somebody else may have been quicker, so that a refusal is a reason to look. */
export function useTaskStep() {
  const orgId = useOrgId();
  return useWrite({
    send: ({ taskId, step }: { taskId: number; step: TaskStep }) => STEPS[step].send(orgId, taskId),
    stale: staleAfterChange(orgId),
    doubtful: [taskKeys.all(orgId)],
    patch: (cache, _, { taskId, step }) => {
      const status = STEPS[step].leadsTo;
      cache.setQueriesData<MemberTask[]>({ queryKey: taskKeys.all(orgId) }, (tasks) =>
        tasks?.map((task) => (task.id === taskId ? { ...task, status } : task)),
      );
    },
  });
}
