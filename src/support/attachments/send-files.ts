import { deleteTemporary } from '@/device/temporary-files';
import type { SupportAttachment, SupportRequest } from '@/records/support';
import type { UploadFile } from '@/records/upload';
import { supportApi } from '../api';

export type SentFiles = {
  request: Pick<SupportRequest, 'id' | 'attachments'>;
  files: UploadFile[];
  /** The reply that they belong to, if not to the request itself. */
  commentId?: number;
};

/** Sends files to a request, all at once, each whatever becomes of the others. Gives how many did not arrive. */
export async function sendFiles({ request, files, commentId }: SentFiles): Promise<number> {
  const sent = await Promise.allSettled(files.map((file) => supportApi.uploadAttachment(request.id, file, commentId)));
  const unanswered = files.filter((_, index) => sent[index]?.status === 'rejected');
  const arrived = sent.flatMap((one) => (one.status === 'fulfilled' && one.value ? one.value.id : []));

  // A file whose answer was lost may lie there all the same.
  const known = new Set([...(request.attachments ?? []).map(({ id }) => id), ...arrived]);
  const there = unanswered.length ? await supportApi.detail(request.id, 'all').catch(() => null) : null;
  const others = (there?.attachments ?? []).filter(
    ({ id, comment_id }) => !known.has(id) && (comment_id || undefined) === commentId,
  );
  const missing = unanswered.filter((file) => !takeOut(others, file));

  for (const { uri } of files) deleteTemporary(uri);
  return missing.length;
}

/** Takes the stored copy of a file off the list, so that it doesn't stand for a second one like it. */
function takeOut(stored: SupportAttachment[], { name, size }: UploadFile): boolean {
  const index = stored.findIndex((one) => one.filename === name && (!size || !one.file_size || one.file_size === size));
  return index >= 0 && stored.splice(index, 1).length > 0;
}
