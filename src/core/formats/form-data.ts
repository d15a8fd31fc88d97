import { isObject } from '@/core/is-record';

type FileRecord = { uri: string; name?: string; type?: string; file?: Blob };

export const isBlob = (value: unknown): value is Blob => typeof Blob !== 'undefined' && value instanceof Blob;
export const isFileRecord = (value: unknown): value is FileRecord =>
  isObject(value) && typeof value.uri === 'string' && value.uri !== '';

/** A picked file that has not been uploaded yet, as opposed to a stored one. */
export const isLocalUpload = (value: unknown): value is FileRecord =>
  isFileRecord(value) && !/^https?:\/\//i.test(value.uri);

const withFiles = new WeakSet<FormData>();

/** Whether a body holds a file, which may take minutes to send. */
export const carriesFile = (body: unknown) => body instanceof FormData && withFiles.has(body);

function appendFile(body: FormData, field: string, record: FileRecord) {
  const { uri, name, type, file } = record;
  if (file) body.append(field, file, name ?? 'file');
  // React Native's `FormData` reads the file from its address on the device, and needs a type to send it.
  else body.append(field, { uri, name: name ?? 'file', type: type ?? 'application/octet-stream' } as unknown as Blob);
}

function appendField(body: FormData, field: string, value: unknown) {
  if (value === null || value === undefined) return;
  if (isBlob(value) || isFileRecord(value)) withFiles.add(body);
  if (isBlob(value)) body.append(field, value);
  else if (isFileRecord(value)) appendFile(body, field, value);
  else if (Array.isArray(value)) {
    const isNested = value.every((item) => item === null || isObject(item));
    for (const item of value) body.append(field, isNested || isObject(item) ? JSON.stringify(item) : String(item));
  } else body.append(field, isObject(value) ? JSON.stringify(value) : String(value));
}

/**
 * The multipart body of a save. Lists repeat their field, nested records are sent as JSON, and missing values are left
 * out.
 */
export function appendToFormData(record: object): FormData {
  const body = new FormData();
  for (const [field, value] of Object.entries(record)) appendField(body, field, value);
  return body;
}
