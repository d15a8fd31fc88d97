import { createListeners } from '@/core/listeners';

const { subscribe, tell } = createListeners<[status: number, url: string]>();

/** Hears of every call that the backend turned away as forbidden or as about nothing that is there. */
export const watchRefusals = subscribe;

export function tellOfRefusal(status: number, url: string) {
  if (status === 403 || status === 404) tell(status, url);
}
