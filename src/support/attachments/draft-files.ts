import { randomText } from '@/core/formats/text';
import type { UploadFile } from '@/records/upload';

/** A picked file that was not uploaded yet. */
export type SupportDraftAttachment = UploadFile & { id: string };

export const MAX_FILES = 5;
const MB = 1_048_576;
export const MAX_FILE_MB = 25;

const OFFICE = 'application/vnd.openxmlformats-officedocument';

const TYPES = new Map(
  Object.entries({
    jpg: 'image/jpeg',
    jpeg: 'image/jpeg',
    png: 'image/png',
    gif: 'image/gif',
    webp: 'image/webp',
    pdf: 'application/pdf',
    txt: 'text/plain',
    doc: 'application/msword',
    docx: `${OFFICE}.wordprocessingml.document`,
    xls: 'application/vnd.ms-excel',
    xlsx: `${OFFICE}.spreadsheetml.sheet`,
  }),
);

const isImage = (type: string) => type.startsWith('image/');

export const FILE_TYPES = ['image/*', ...[...TYPES.values()].filter((type) => !isImage(type))];

const typeOfName = (name: string) =>
  TYPES.get(name.split('.').at(-1)?.toLowerCase() ?? '') ?? 'application/octet-stream';

export function toDraft(file: Omit<UploadFile, 'name'> & { name?: string }): SupportDraftAttachment {
  const name = file.name || `attachment-${Date.now()}`;
  return { ...file, id: `${Date.now()}-${randomText(6)}`, name, type: file.type || typeOfName(name) };
}

export const isTooLarge = ({ size = 0 }: UploadFile) => size > MAX_FILE_MB * MB;

export const isPicture = (name: string, type = '') => isImage(type) || isImage(typeOfName(name));

export function formatFileSize(bytes?: number | null): string {
  if (!bytes) return 'Unknown size';
  if (bytes < 1024) return `${bytes}B`;
  const [size, unit] = bytes < MB ? [1024, 'KB'] : [MB, 'MB'];
  return `${Math.round((bytes / size) * 10) / 10}${unit}`;
}
