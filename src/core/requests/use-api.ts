import { useState } from 'react';
import { type AlertOperations, useAlertOperations } from '@/core/alerts/alert-context';
import { settings } from '@/device/settings';
import {
  type ApiOptions,
  buildPathWithParams,
  type FetchInit,
  fetchApi,
  joinUrl,
  READ_LIMIT_MS,
  resolveAuthToken,
  withBody,
} from './api';
import { readOutcome } from './read-outcome';
import { sendWithSession } from './transport';

type Options = Pick<ApiOptions, 'params' | 'headers' | 'signal'>;

/** A client that returns the body as `data` and shows failures with the screen's alerts. */
function createApiClient(alerts: AlertOperations) {
  async function send<T>(path: string, { params, ...init }: ApiOptions) {
    const outcome = await sendWithSession({
      url: joinUrl(settings.apiBaseUrl, buildPathWithParams(path, params)),
      init,
      token: resolveAuthToken,
      kind: 'read',
      limitMs: READ_LIMIT_MS,
    });
    const rules = { dedupeKey: 'api-axios-interceptor-error', alerts, alertAfterRenewal: true };
    const { status, data } = readOutcome(outcome, rules);
    return { status, data: data as T };
  }

  return {
    get: <T = unknown>(path: string, options?: Options) => send<T>(path, { ...options, method: 'GET' }),
    delete: <T = unknown>(path: string, options?: Options) => send<T>(path, { ...options, method: 'DELETE' }),
    post: <T = unknown>(path: string, body?: unknown, options?: Options) =>
      send<T>(path, withBody('POST', body, options)),
    patch: <T = unknown>(path: string, body?: unknown, options?: Options) =>
      send<T>(path, withBody('PATCH', body, options)),
    put: <T = unknown>(path: string, body?: unknown, options?: Options) =>
      send<T>(path, withBody('PUT', body, options)),
    request: async (path: string, init?: FetchInit, baseUrl?: string) =>
      fetchApi(path, await resolveAuthToken(), init, baseUrl, alerts),
  };
}

export type ApiClient = ReturnType<typeof createApiClient>;

export function useApi(): ApiClient {
  const alerts = useAlertOperations();
  const [client] = useState(() => createApiClient(alerts));
  return client;
}
