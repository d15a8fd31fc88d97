import { type QueryClient, useQuery } from '@tanstack/react-query';
import { useGatedQuery } from '@/core/query-hooks';
import { failureText } from '@/core/requests/api-error';
import { useAuthEnabled } from '@/core/session/query-gate';
import { useSingleAction } from '@/core/use-single-action';
import { useWrite } from '@/core/use-write';
import type { ExportDelivery, ExportJob, ExportRequest } from '@/records/data-export';
import { exportApi } from './api';

const CHECK_EVERY_MS = 1000;
/** After this many checks the export counts as timed out. */
const MAX_CHECKS = 30;
const FAILED = 'Export failed.';

/** An export job, with the number of status checks so far. */
type FollowedJob = ExportJob & { checks: number };

const keyOf = (id?: number) => ['export', 'status', id];

const countCheck = (cache: QueryClient, job: ExportJob): FollowedJob => ({
  ...job,
  checks: (cache.getQueryData<FollowedJob>(keyOf(job.id))?.checks ?? 0) + 1,
});

const isRunning = ({ status }: ExportJob) => status === 'pending' || status === 'processing';

/** Checks the job's status every second until its file is ready. */
function useExportStatus(id: number | undefined, enabled: boolean) {
  const isEnabled = useAuthEnabled(enabled && id !== undefined);
  return useQuery({
    queryKey: keyOf(id),
    queryFn: async ({ client }) => countCheck(client, await exportApi.status(id ?? 0)),
    enabled: isEnabled,
    refetchInterval: ({ state: { data } }) =>
      data && isRunning(data) && data.checks < MAX_CHECKS ? CHECK_EVERY_MS : false,
  });
}

type Progress = { percent: number; text: string };

function progressOf(job?: FollowedJob): Progress {
  if (!job) return { percent: 20, text: 'Queuing export job...' };
  if (job.status === 'ready') return { percent: 60, text: 'Generating secure download link...' };
  const text = job.status === 'pending' ? 'Waiting for worker...' : 'Generating export file...';
  return { percent: 20 + 2 * job.checks, text };
}

/** Starts an export and follows it while `isWatched`. An e-mailed export arrives even after the window was closed. */
export function useExport(delivery: ExportDelivery, isWatched: boolean) {
  const newJob = useWrite({
    send: (request: ExportRequest) => exportApi.initiate(request),
    patch: (cache, job) => cache.setQueryData(keyOf(job.id), countCheck(cache, job)),
  });
  const status = useExportStatus(newJob.data?.id, isWatched);
  const job = newJob.data && status.data;
  const isReady = job?.status === 'ready';
  const link = useGatedQuery({
    queryKey: ['export', 'link', job?.id],
    queryFn: () => exportApi.createCloudLink(job?.id ?? 0),
    enabled: isWatched && isReady && delivery !== 'email',
  });

  const [start] = useSingleAction((request: ExportRequest) => newJob.mutateAsync(request).catch(() => undefined));

  const isTimedOut = job && isRunning(job) && job.checks >= MAX_CHECKS;
  const problem =
    (newJob.error && failureText(newJob.error, FAILED)) ||
    (job && (status.error ?? link.error)?.message) ||
    (job?.status === 'failed' && (job.error || FAILED)) ||
    (isTimedOut && 'Export timed out. Please try again.') ||
    undefined;
  const isDone = isReady && (delivery === 'email' || link.data !== undefined);

  return {
    start,
    state: problem || newJob.isIdle ? 'choosing' : isDone ? 'complete' : 'progress',
    /** Why the last export failed. */
    problem,
    progress: progressOf(job),
    id: job?.id,
    link: link.data,
    renewLink: async () => (await link.refetch()).data,
  } as const;
}
