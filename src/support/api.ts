import { appendToFormData } from '@/core/formats/form-data';
import { api, type FetchInit } from '@/core/requests/api';
import { requireField } from '@/core/requests/api-error';
import { toPage } from '@/core/requests/paging';
import type { PaginatedPage } from '@/records/page';
import type { SupportComment, SupportRequest, SupportRequestDraft } from '@/records/support';
import type { UploadFile } from '@/records/upload';

const at = (...rest: (number | string)[]) => ['support', 'requests', ...rest];

async function list(page = 1, search = '', signal?: AbortSignal): Promise<PaginatedPage<SupportRequest>> {
  const params = { page: page > 1 ? page : null, search: search.trim() || null };
  const { next, ...found } = toPage<SupportRequest>(await api.get(at(), { params, signal }));
  // The backend counts pages, so its link is not followed.
  return { ...found, next: next && `?page=${page + 1}`, page };
}

export const supportApi = {
  list,
  create: (draft: SupportRequestDraft) => requireField('id', api.post<SupportRequest>(at(), draft)),
  /** The page tells a 404 itself, so no alert is raised. */
  detail: (requestId: number, quiet: FetchInit['quiet'] = [404]) => api.get<SupportRequest>(at(requestId), { quiet }),
  createComment: (requestId: number, message: string) =>
    requireField('id', api.post<SupportComment>(at(requestId, 'comments'), { message })),
  /** Without a comment, the file belongs to the request itself. */
  uploadAttachment: (requestId: number, file: UploadFile, commentId?: number) =>
    api.post(at(requestId, 'attachments'), appendToFormData({ file, comment_id: commentId || null })),
};
