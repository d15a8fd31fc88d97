export type SupportCategory = 'general' | 'technical' | 'billing' | 'account' | 'bug' | 'feature';
export type SupportPriority = 'low' | 'normal' | 'high' | 'urgent';
/** Only the support team moves a request on. */
export type SupportRequestStatus = 'new' | 'in_progress' | 'resolved' | 'closed';

/** A file of a request, or of one reply to it. */
export interface SupportAttachment {
  id: number;
  /** The stored media name. */
  file: string;
  filename: string;
  mime_type: string;
  /** In bytes. */
  file_size?: number | null;
  /** None: it belongs to the request itself. */
  comment_id?: number | null;
}

export interface SupportComment {
  id: number;
  message: string;
  /** The support team wrote it. */
  is_admin_reply: boolean;
  user?: { first_name?: string | null; email?: string | null } | null;
  created_at: string;
  attachments?: SupportAttachment[] | null;
}

export interface SupportRequest {
  id: number;
  subject: string;
  message: string;
  category: SupportCategory;
  priority: SupportPriority;
  status: SupportRequestStatus;
  created_at: string;
  last_activity_at?: string | null;
  has_unread_replies: boolean;
  /** Lists may leave these out. */
  comments?: SupportComment[] | null;
  /** All of its files, those of replies among them. */
  attachments?: SupportAttachment[] | null;
}

export interface SupportRequestDraft {
  contact_email?: string;
  category: SupportCategory;
  priority: SupportPriority;
  subject: string;
  message: string;
  organization_id?: number;
  store_id?: number;
}
