import { getSessionGeneration } from '@/old/session';

const read = new Set<string>();
const asRead = (id: string) => `${id} in session ${getSessionGeneration()}`;

/** What the user of this phone has read of, or done themselves, is no news to them; to the next one it is. */
export const markRead = (id: string) => read.add(asRead(id));
export const isRead = (id: string) => read.has(asRead(id));
