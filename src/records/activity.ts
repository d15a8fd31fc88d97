import type { Person } from './person';

/** One entry of an organization's, a store's or a member's history. */
export interface ActivityEntry {
  id: number;
  /** "create", "update", "delete" or another word of the backend. */
  action: string;
  description: string;
  created_at: string;
  user?: Person | null;
}
