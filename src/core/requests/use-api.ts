import axios, { AxiosHeaders, type AxiosInstance, type InternalAxiosRequestConfig } from 'axios';
import { useEffect, useRef, useState } from 'react';
import { useAlert } from '@/core/alerts/alert-context';
import { settings } from '@/device/settings';
import { useSignInSession } from '@/device/sign-in-service';
import { type FetchInit, fetchApi, READ_LIMIT_MS } from './api';
import type { AlertFunctions } from './api-error';
import { readOutcome } from './read-outcome';
import { getSessionToken } from './session';
import { sendWithSession } from './transport';

type Surroundings = AlertFunctions & { getToken: () => Promise<string | null | undefined> };
type BackendRequest = (path: string, init?: FetchInit, baseUrl?: string) => ReturnType<typeof fetchApi>;

/** An HTTP client of the screen's own, whose failures show in the screen's alerts. */
export type ApiClient = AxiosInstance & { request: BackendRequest };

function headersOf({ headers, data }: InternalAxiosRequestConfig): Record<string, string> {
  const own = Object.entries(headers.toJSON()).filter(([, value]) => value !== null && value !== undefined);
  // A multipart body brings its own content type, boundary included.
  const hasOwnType = data === undefined || data instanceof FormData;
  return Object.fromEntries(
    own.filter(([name]) => !(hasOwnType && /^content-type$/i.test(name))).map(([name, value]) => [name, String(value)]),
  );
}

export function createApiClient(surroundings: () => Surroundings): ApiClient {
  const token = async () => (await getSessionToken()) || surroundings().getToken();

  const client = axios.create({
    baseURL: settings.apiBaseUrl,
    timeout: READ_LIMIT_MS,
    adapter: async (config) => {
      const outcome = await sendWithSession({
        url: client.getUri(config),
        init: {
          method: (config.method ?? 'get').toUpperCase(),
          headers: headersOf(config),
          body: config.data,
          signal: config.signal as AbortSignal | undefined,
        },
        token,
        kind: 'read',
        limitMs: config.timeout,
      });
      const reply = readOutcome(outcome, {
        dedupeKey: 'api-axios-interceptor-error',
        alerts: surroundings(),
        alertAfterRenewal: true,
      });
      return { data: reply.data, status: reply.status, statusText: '', headers: new AxiosHeaders(), config };
    },
  });

  const request: BackendRequest = async (path, init, baseUrl) =>
    fetchApi(path, await token(), init, baseUrl, surroundings());
  return Object.assign(client, { request });
}

export function useApi(): ApiClient {
  const { getToken } = useSignInSession();
  const { showNetworkAlert, showResponseAlert } = useAlert();
  const surroundings = useRef<Surroundings>({ getToken, showNetworkAlert, showResponseAlert });
  useEffect(() => {
    surroundings.current = { getToken, showNetworkAlert, showResponseAlert };
  });
  const [client] = useState(() => createApiClient(() => surroundings.current));
  return client;
}
