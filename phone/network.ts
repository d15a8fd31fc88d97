import type { Backend } from '../dev-backend/backend';
import { createSignInService } from './sign-in-service';

/** The backend's address in the release. */
const BACKEND = 'api.example.com';

type Body = { string?: string; formData?: { fieldName: string; string: string }[] };

interface Line {
  backend: Backend;
  /** Sends the app an event about a reply. */
  emit: (event: string, details: unknown[]) => void;
  /** Bodies of replies, which the app reads as files. */
  blobs: Map<string, string>;
}

/** The phone's network, with the backend and the sign-in service. */
export function createNetwork({ backend, emit, blobs }: Line) {
  const service = createSignInService(backend);
  const open = new Set<number>();

  async function answer(method: string, address: string, headers: Headers, data: Body): Promise<Response> {
    const { host, pathname, search } = new URL(address);
    if (host !== BACKEND) return Response.json(service.answer(pathname));
    if (pathname.endsWith('/auth/login')) headers.set('authorization', `Bearer ${await service.backendToken()}`);
    const send = (body?: BodyInit) =>
      backend.fetch(`http://backend.test${pathname}${search}`, { method, headers, body });
    if (!data.formData) return send(data.string);
    const form = new FormData();
    for (const { fieldName, string } of data.formData) form.append(fieldName, string);
    headers.delete('content-type');
    return send(form);
  }

  return {
    /** Whether the app waits for an answer. */
    isBusy: () => open.size > 0,
    module: {
      async sendRequest(method: string, address: string, id: number, headers: [string, string][], data: Body) {
        open.add(id);
        const reply = await answer(method, address, new Headers(headers), data);
        const text = await reply.text();
        if (!open.delete(id)) return;
        blobs.set(String(id), text);
        emit('didReceiveNetworkResponse', [id, reply.status, Object.fromEntries(reply.headers), address]);
        emit('didReceiveNetworkData', [id, { blobId: String(id), offset: 0, size: text.length }]);
        emit('didCompleteNetworkResponse', [id, '', false]);
      },
      abortRequest: (id: number) => void open.delete(id),
    },
  };
}
