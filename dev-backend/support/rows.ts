import type { SupportAttachment, SupportRequestDraft, SupportRequestStatus } from '@/records/support';
import type { Collection } from '../core/collection';

export interface SupportRequestRow extends SupportRequestDraft {
  id: number;
  user: number;
  status: SupportRequestStatus;
  created_at: string;
  /** When the support team answers the last message. Null once it has. */
  answer_at: string | null;
  is_unread: boolean;
}

export interface SupportCommentRow {
  id: number;
  request: number;
  message: string;
  /** Null for the support team. */
  user: number | null;
  created_at: string;
}

export interface SupportFileRow extends SupportAttachment {
  request: number;
}

declare module '../core/data' {
  interface Collections {
    supportRequests: Collection<SupportRequestRow>;
    supportComments: Collection<SupportCommentRow>;
    supportFiles: Collection<SupportFileRow>;
  }
  interface PathRows {
    supportRequest: SupportRequestRow;
  }
}
