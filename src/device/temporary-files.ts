import { Directory, File, Paths } from 'expo-file-system';
import { keyValueStore } from './key-value-store';

/** Where the phone's pickers and its printer leave what they make. The user's own files lie elsewhere, and stay. */
const FOLDERS = ['ImagePicker', 'ImageManipulator', 'DocumentPicker', 'Print'];

const startedAt = Date.now();
/** A picture may be younger than that when Android ended the app over it, and is still asked for. */
const KEPT_MS = 10 * 60_000;

/** Deletes a file that was made for one purpose, once that is served. */
export function deleteTemporary(uri: string): void {
  const isTemporary = FOLDERS.some((folder) => uri.startsWith(new Directory(Paths.cache, folder).uri));
  const file = isTemporary ? new File(uri) : null;
  if (file?.exists) file.delete();
}

let lastShared = '';

/** Another app may still be reading what it was given: that goes when the next is shared, or after the next start. */
export function deleteAfterNext(uri: string): void {
  deleteTemporary(lastShared);
  lastShared = uri;
}

/** Deletes what earlier runs of the app left over, except what a stored draft still needs. */
export async function deleteLeftOver(): Promise<void> {
  const files = FOLDERS.map((folder) => new Directory(Paths.cache, folder))
    .flatMap((folder) => (folder.exists ? folder.list() : []))
    .filter((file): file is File => file instanceof File && (file.lastModified ?? 0) < startedAt - KEPT_MS);
  if (files.length === 0) return;
  const stored = await Promise.all((await keyValueStore.keys()).map(keyValueStore.get));
  const needed = new Set(stored.join().match(/[\w-]+\.\w+/g));
  for (const file of files) if (!needed.has(file.name)) file.delete();
}
