import { deleteTemporary } from '@/device/temporary-files';
import type { UploadFile } from '@/records/upload';
import { supportApi } from '../api';

export type SentFiles = {
  requestId: number;
  files: UploadFile[];
  /** The reply that they belong to, if not to the request itself. */
  commentId?: number;
};

/** Uploads all files at once, and gives how many have failed. */
export async function sendFiles({ requestId, files, commentId }: SentFiles): Promise<number> {
  const sent = await Promise.allSettled(files.map((file) => supportApi.uploadAttachment(requestId, file, commentId)));
  for (const { uri } of files) deleteTemporary(uri);
  return sent.filter(({ status }) => status === 'rejected').length;
}
