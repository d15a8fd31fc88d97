export type SupportCategory = 'general' | 'technical' | 'billing' | 'account' | 'bug' | 'feature';
export type SupportPriority = 'low' | 'normal' | 'high' | 'urgent';
/** Only the support team changes the status. */
export type SupportRequestStatus = 'new' | 'in_progress' | 'resolved' | 'closed';

/** A file of a request or of a reply. */
export interface SupportAttachment {
  id: number;
  /** The name of the stored file. */
  file: string;
  filename: string;
  mime_type: string;
  /** In bytes. */
  file_size?: number | null;
  /** Missing for a file of the request itself. */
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
  /** Missing in some lists. */
  comments?: SupportComment[] | null;
  /** All files, including those of replies. */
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
