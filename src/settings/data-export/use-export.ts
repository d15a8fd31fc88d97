import { type QueryClient, useQuery } from '@tanstack/react-query';
import { useGatedQuery } from '@/core/query-hooks';
import { failureText } from '@/core/requests/api-error';
import { useAuthEnabled } from '@/core/session/query-gate';
import { useSingleAction } from '@/core/use-single-action';
import { useWrite } from '@/core/use-write';
import type { ExportDelivery, ExportJob, ExportRequest } from '@/records/data-export';
import { exportApi } from './api';

const LOOK_EVERY_MS = 1000;
/** After this many checks the export counts as timed out. */
const MOST_LOOKS = 30;
const FAILED = 'Export failed.';

/** An export job, with the number of status checks so far. */
type FollowedJob = ExportJob & { looks: number };

const keyOf = (id?: number) => ['export', 'status', id];

const follow = (cache: QueryClient, job: ExportJob): FollowedJob => ({
  ...job,
  looks: (cache.getQueryData<FollowedJob>(keyOf(job.id))?.looks ?? 0) + 1,
});

const isUnderWay = ({ status }: ExportJob) => status === 'pending' || status === 'processing';

/** Checks the job's status every second until its file is ready. */
function useExportStatus(id: number | undefined, enabled: boolean) {
  const isOpen = useAuthEnabled(enabled && id !== undefined);
  return useQuery({
    queryKey: keyOf(id),
    queryFn: async ({ client }) => follow(client, await exportApi.status(id ?? 0)),
    enabled: isOpen,
    refetchInterval: ({ state: { data } }) =>
      data && isUnderWay(data) && data.looks < MOST_LOOKS ? LOOK_EVERY_MS : false,
  });
}

type Progress = { percent: number; text: string };

function progressOf(job?: FollowedJob): Progress {
  if (!job) return { percent: 20, text: 'Queuing export job...' };
  if (job.status === 'ready') return { percent: 60, text: 'Generating secure download link...' };
  const text = job.status === 'pending' ? 'Waiting for worker...' : 'Generating export file...';
  return { percent: 20 + 2 * job.looks, text };
}

/** Starts an export and follows it while `isWatched`. An e-mailed export arrives even after the window was closed. */
export function useExport(delivery: ExportDelivery, isWatched: boolean) {
  const start = useWrite({
    send: (request: ExportRequest) => exportApi.initiate(request),
    patch: (cache, job) => cache.setQueryData(keyOf(job.id), follow(cache, job)),
  });
  const status = useExportStatus(start.data?.id, isWatched);
  const job = start.data && status.data;
  const isReady = job?.status === 'ready';
  const link = useGatedQuery({
    queryKey: ['export', 'link', job?.id],
    queryFn: () => exportApi.createCloudLink(job?.id ?? 0),
    enabled: isWatched && isReady && delivery !== 'email',
  });

  const [begin] = useSingleAction((request: ExportRequest) => start.mutateAsync(request).catch(() => undefined));

  const isTimedOut = job && isUnderWay(job) && job.looks >= MOST_LOOKS;
  const problem =
    (start.error && failureText(start.error, FAILED)) ||
    (job && (status.error ?? link.error)?.message) ||
    (job?.status === 'failed' && (job.error || FAILED)) ||
    (isTimedOut && 'Export timed out. Please try again.') ||
    undefined;
  const isDone = isReady && (delivery === 'email' || link.data !== undefined);

  return {
    start: begin,
    state: problem || start.isIdle ? 'choosing' : isDone ? 'complete' : 'progress',
    /** Why the last export failed. */
    problem,
    progress: progressOf(job),
    id: job?.id,
    link: link.data,
    renewLink: async () => (await link.refetch()).data,
  } as const;
}
