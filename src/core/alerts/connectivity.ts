import { subscribeToNetwork } from '@/device/network';
import { settings } from '@/device/settings';

export interface Connectivity {
  isOnline: boolean;
  isServerReachable: boolean;
  /** Shown for a moment after the connection came back. */
  showBackOnline: boolean;
}

export const CONNECTED: Connectivity = { isOnline: true, isServerReachable: true, showBackOnline: false };

const PING_LIMIT_MS = 5000;
const POLL_PERIOD_MS = 8000;
const BACK_ONLINE_MS = 3000;

/** Whether the backend answers its health check. */
async function pingServer(): Promise<boolean> {
  const abort = new AbortController();
  const limit = setTimeout(() => abort.abort(), PING_LIMIT_MS);
  try {
    return (await fetch(`${settings.apiBaseUrl}/health/`, { cache: 'no-store', signal: abort.signal })).ok;
  } catch {
    return false;
  } finally {
    clearTimeout(limit);
  }
}

/** Calls the listener at every change of the connection, until the returned function is called. */
export function watchConnectivity(report: (connectivity: Connectivity) => void): () => void {
  let current = CONNECTED;
  let stopped = false;
  let poll: ReturnType<typeof setInterval> | undefined;
  let backOnline: ReturnType<typeof setTimeout> | undefined;

  function change(patch: Partial<Connectivity>) {
    if (stopped) return;
    current = { ...current, ...patch };
    report(current);
  }

  function stopPolling() {
    clearInterval(poll);
    poll = undefined;
  }

  function startPolling() {
    if (stopped) return;
    poll ??= setInterval(async () => {
      if (!(await pingServer())) return;
      stopPolling();
      change({ isServerReachable: true });
    }, POLL_PERIOD_MS);
  }

  async function checkServer() {
    const isServerReachable = await pingServer();
    change({ isServerReachable });
    if (isServerReachable) stopPolling();
    else startPolling();
  }

  const unsubscribe = subscribeToNetwork(({ isConnected, isInternetReachable }) => {
    const connected = isConnected === true && isInternetReachable !== false;
    if (connected && current.isOnline) return;
    clearTimeout(backOnline);
    if (connected) {
      change({ isOnline: true, showBackOnline: true });
      backOnline = setTimeout(() => change({ showBackOnline: false }), BACK_ONLINE_MS);
      checkServer();
    } else {
      change({ isOnline: false, isServerReachable: false, showBackOnline: false });
      startPolling();
    }
  });

  return () => {
    stopped = true;
    unsubscribe();
    stopPolling();
    clearTimeout(backOnline);
  };
}
