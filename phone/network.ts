import type { Backend } from '../dev-backend/backend';
import { createSignInService } from './sign-in-service';

/** The backend's address in the release. */
const BACKEND = 'api.example.com';

type Part = { fieldName: string; string?: string; name?: string; type?: string };
type Body = { string?: string; formData?: Part[] };

interface Line {
  backend: Backend;
  /** The user at the sign-in service. */
  email: string;
  /** Sends the app an event about a reply. */
  emit: (event: string, details: unknown[]) => void;
  blobs: Map<string, string>;
}

function bodyOf({ string, formData }: Body): BodyInit | undefined {
  if (!formData) return string;
  const form = new FormData();
  for (const { fieldName, string: text, name = 'file', type } of formData) {
    form.append(fieldName, text ?? new File(['picture'], name, { type }));
  }
  return form;
}

/** The phone's network, with the backend and the sign-in service. */
export function createNetwork({ backend, email, emit, blobs }: Line) {
  const service = createSignInService(backend, email);
  const open = new Set<number>();
  const refused: string[] = [];

  async function answer(method: string, address: string, headers: Headers, data: Body): Promise<Response> {
    const { host, pathname, search } = new URL(address);
    if (host !== BACKEND) return Response.json(service.answer(pathname) ?? {});
    if (pathname.endsWith('/auth/login')) headers.set('authorization', `Bearer ${await service.backendToken()}`);
    if (data.formData) headers.delete('content-type');
    const body = ['GET', 'HEAD'].includes(method) ? undefined : bodyOf(data);
    const reply = await backend.fetch(`http://backend.test${pathname}${search}`, { method, headers, body });
    if (!reply.ok) refused.push(`${method} ${pathname} ${reply.status}`);
    return reply;
  }

  async function send(id: number, responseType: string, address: string, reply: Promise<Response>) {
    try {
      const got = await reply;
      const text = await got.text();
      if (!open.delete(id)) return;
      emit('didReceiveNetworkResponse', [id, got.status, Object.fromEntries(got.headers), address]);
      if (responseType === 'blob') {
        blobs.set(String(id), text);
        emit('didReceiveNetworkData', [id, { blobId: String(id), offset: 0, size: text.length }]);
      } else if (text) emit('didReceiveNetworkData', [id, text]);
      emit('didCompleteNetworkResponse', [id, '', false]);
    } catch (error) {
      if (open.delete(id)) emit('didCompleteNetworkResponse', [id, String(error), false]);
    }
  }

  return {
    /** Whether the app waits for an answer. */
    isBusy: () => open.size > 0,
    /** The calls that the backend has refused since the last check. */
    refused: () => refused.splice(0),
    module: {
      sendRequest(
        method: string,
        address: string,
        id: number,
        headers: [string, string][],
        data: Body,
        responseType: string,
      ) {
        open.add(id);
        void send(id, responseType, address, answer(method, address, new Headers(headers), data));
      },
      abortRequest: (id: number) => void open.delete(id),
      clearCookies: () => undefined,
      addListener: () => undefined,
      removeListeners: () => undefined,
    },
  };
}
