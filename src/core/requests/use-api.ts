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
import { replyOrThrow } from './reply-or-throw';
import { sendWithSession } from './transport';

type Options = Pick<ApiOptions, 'params' | 'headers' | 'signal'>;

async function send<T>(path: string, { params, ...init }: ApiOptions) {
  const outcome = await sendWithSession({
    url: joinUrl(settings.apiBaseUrl, buildPathWithParams(path, params)),
    init,
    token: resolveAuthToken,
    limitMs: READ_LIMIT_MS,
  });
  const { status, data } = replyOrThrow(outcome);
  return { status, data: data as T };
}

/**
 * Returns the body as `data`. Unlike `api`, it gives every method ten seconds, and shows an alert for every failure. No
 * page uses it at present.
 */
const client = {
  get: <T = unknown>(path: string, options?: Options) => send<T>(path, { ...options, method: 'GET' }),
  delete: <T = unknown>(path: string, options?: Options) => send<T>(path, { ...options, method: 'DELETE' }),
  post: <T = unknown>(path: string, body?: unknown, options?: Options) =>
    send<T>(path, withBody('POST', body, options)),
  patch: <T = unknown>(path: string, body?: unknown, options?: Options) =>
    send<T>(path, withBody('PATCH', body, options)),
  put: <T = unknown>(path: string, body?: unknown, options?: Options) => send<T>(path, withBody('PUT', body, options)),
  request: async (path: string, init?: FetchInit, baseUrl?: string) =>
    fetchApi(path, await resolveAuthToken(), init, baseUrl),
};

export type ApiClient = typeof client;

export const useApi = (): ApiClient => client;
