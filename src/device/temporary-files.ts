import { Directory, File, Paths } from 'expo-file-system';
import { keyValueStore } from './key-value-store';

/** The folders in which the phone's pickers and printer leave files. The user's own files are elsewhere. */
const FOLDERS = ['ImagePicker', 'ImageManipulator', 'DocumentPicker', 'Print'];

const startedAt = Date.now();
/**
 * Android may close the app while a picture is taken. The app asks for it after its next start, so newer files stay.
 */
const KEPT_MS = 10 * 60_000;

/** Deletes a file that is no longer needed. */
export function deleteTemporary(uri: string): void {
  const isTemporary = FOLDERS.some((folder) => uri.startsWith(new Directory(Paths.cache, folder).uri));
  const file = isTemporary ? new File(uri) : null;
  if (file?.exists) file.delete();
}

let lastShared = '';

/**
 * Another app may still be reading the last shared file, so it is deleted when the next one is shared or the app
 * starts.
 */
export function deleteAfterNext(uri: string): void {
  deleteTemporary(lastShared);
  lastShared = uri;
}

/** Deletes files of earlier runs, except those that a stored draft needs. */
export async function deleteLeftOver(): Promise<void> {
  const files = FOLDERS.map((folder) => new Directory(Paths.cache, folder))
    .flatMap((folder) => (folder.exists ? folder.list() : []))
    .filter((file): file is File => file instanceof File && (file.lastModified ?? 0) < startedAt - KEPT_MS);
  if (files.length === 0) return;
  const stored = await Promise.all((await keyValueStore.keys()).map(keyValueStore.get));
  const needed = new Set(stored.join().match(/[\w-]+\.\w+/g));
  for (const file of files) if (!needed.has(file.name)) file.delete();
}
