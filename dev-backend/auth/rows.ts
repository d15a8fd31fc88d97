import type { Collection } from '../core/collection';

export interface SessionRow {
  id: number;
  user: number;
  /** The id of the sign-in service's session. */
  sign_in_session: string;
  /** The newest token last. Older ones stay valid, since calls that were sent together bring the same one. */
  tokens: { token: string; issued_at: number }[];
  device_id: string;
  device_name: string;
  device_model: string;
  location: string;
  user_agent: string;
  created_at: string;
  last_seen_at: string;
  expires_at: string;
  ended_at: string | null;
}

declare module '../core/data' {
  interface Collections {
    sessions: Collection<SessionRow>;
  }
  interface PathRows {
    device: SessionRow;
  }
}
