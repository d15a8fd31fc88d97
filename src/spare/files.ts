/*
 * Lists of file types and helpers that check, measure and pack files for an upload. `isFileType`
 * and `validateFile` both read a name through `extensionOf`, but the first sorts a file into a
 * kind while the second applies limits that the caller may replace. `processData` and
 * `objectToFormData` prepare a record with files for sending.
 */
import { isBlob, isFileRecord } from '@/core/formats/form-data';
import { isObject } from '@/core/is-record';

export const videoFileTypes = [
  'video/mp4',
  'video/x-msvideo',
  'video/quicktime',
  'video/x-ms-wmv',
  'video/x-flv',
  'video/x-matroska',
  'video/mpeg',
  'video/x-m4v',
  'video/webm',
];
export const audioFileTypes = [
  'audio/mpeg',
  'audio/x-wav',
  'audio/mp4',
  'audio/x-ms-wma',
  'audio/vnd.rn-realaudio',
  'audio/ogg',
  'audio/webm',
  'audio/aac',
];
export const imageFileTypes = ['image/jpeg', 'image/png', 'image/gif', 'image/bmp', 'image/webp', 'image/svg+xml'];
/**
 * Holds extensions and MIME types together, because `otherFileExt` is this same array and both
 * ways to check "others" read it.
 */
export const otherFileTypes = [
  'pdf',
  'docx',
  'application/pdf',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
];
export const videoFileExt = ['mp4', 'avi', 'mov', 'wmv', 'flv', 'mkv', 'webm', 'mpg', 'mpeg', '3gp'];
export const audioFileExt = ['mp3', 'wav', 'aac', 'wma', 'ogg', 'flac', 'm4a'];
export const imageFileExt = ['jpg', 'png', 'gif'];
export const otherFileExt = otherFileTypes;
/**
 * Despite the name these are extensions. `validateFile` compares them with the result of
 * `extensionOf`, so an entry must be in lower case and without a dot; a MIME type would never
 * match.
 */
export const allowedFileTypes = ['jpg', 'jpeg', 'png', 'gif', 'mp4', 'avi', 'mov', 'mp3', 'wav', 'pdf', 'docx'];
export const maxFileSize = 2_097_152;

type FileLike = { name?: string; url?: string; type?: string; size?: number };

const KINDS = {
  video: [videoFileTypes, videoFileExt],
  audio: [audioFileTypes, audioFileExt],
  image: [imageFileTypes, imageFileExt],
  others: [otherFileTypes, otherFileExt],
} as const;

/**
 * "photo.JPG?w=200" gives "jpg". A name without a dot comes back whole, in lower case.
 */
const extensionOf = (name = '') => name.split(/[?#]/)[0]?.split('.').pop()?.toLowerCase() ?? '';

/**
 * A string is judged by its extension. A file object is judged by its MIME type unless
 * `byExtension` is set, and then its name goes before its address.
 */
export function isFileType(file: FileLike | string, kind: keyof typeof KINDS, byExtension = false): boolean {
  const [types, extensions] = KINDS[kind];
  if (typeof file === 'string') return extensions.includes(extensionOf(file));
  return byExtension ? extensions.includes(extensionOf(file.name ?? file.url)) : types.includes(file.type ?? '');
}

type FileRules = { allowedFileTypes?: string[]; maxFileSize?: number };

/**
 * Checks the name, the size and the extension in this order and reports only the first failure. A
 * file of exactly the limit passes, and a missing size counts as 0.
 */
export function validateFile(file: FileLike | null | undefined, rules: FileRules = {}) {
  const types = rules.allowedFileTypes ?? allowedFileTypes;
  const limit = rules.maxFileSize ?? maxFileSize;
  const refuse = (message: string) => ({ status: 'error' as const, message });
  if (!file?.name) return refuse('Invalid file provided.');
  if ((file.size ?? 0) > limit) {
    return refuse(`File size is too large. Maximum file size allowed is ${limit / 1_048_576} MB.`);
  }
  if (!types.includes(extensionOf(file.name))) {
    return refuse(`File type is not allowed. Allowed file types are: ${types.join(', ')}`);
  }
  return { status: 'success' as const, message: 'File is valid.' };
}

const SIZES = { kb: 1024, mb: 1_048_576, gb: 1_073_741_824 };

export const fSize = (count: number, unit: keyof typeof SIZES = 'kb') => count * SIZES[unit];

/**
 * 1,572,864 bytes are 1.5 times `SIZES.mb` and give "1.50 MB"; 512 bytes give "0.50 KB". Zero or a
 * missing size gives the number 0, not a text.
 */
export function getFileSize(file?: { size?: number } | number | null): string | 0 {
  const bytes = typeof file === 'number' ? file : file?.size;
  if (!bytes) return 0;
  const unit = bytes >= SIZES.gb ? 'gb' : bytes >= SIZES.mb ? 'mb' : 'kb';
  return `${(bytes / SIZES[unit]).toFixed(2)} ${unit.toUpperCase()}`;
}

/** Counts files of equal size as duplicates. Returns the others, and a list of the duplicates at the end. */
export function remove_file_duplicates<File extends { size: number }>(files: File[]): (File | File[])[] {
  // Sizes 5, 7, 5 give [5, 7, [5]]. The last entry is a list even when there are no duplicates, so
  // callers have to take it off before they use the files.
  const isFirst = (file: File, index: number) => files.findIndex(({ size }) => size === file.size) === index;
  return [...files.filter(isFirst), files.filter((file, index) => !isFirst(file, index))];
}

/**
 * Looks only at the record's own fields, not into nested records.
 */
export const hasFile = (record: object) => Object.values(record).some(isBlob);

/** Copies a record and turns nested records into JSON. Files stay files. */
export const processData = (record: object): Record<string, unknown> =>
  Object.fromEntries(
    Object.entries(record).map(([field, value]) => {
      // Blobs and file records are objects too, but as JSON they would no longer be files.
      const isNested = isObject(value) && !isBlob(value) && !isFileRecord(value);
      return [field, isNested ? JSON.stringify(value) : value];
    }),
  );

/**
 * Appends the values as they stand. Pass nested records through `processData` first to send them
 * as JSON.
 */
export function objectToFormData(record: object): FormData {
  const body = new FormData();
  for (const [field, value] of Object.entries(record)) body.append(field, value);
  return body;
}
