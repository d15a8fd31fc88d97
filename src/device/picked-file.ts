import { File } from 'expo-file-system';
import type { PickedDocument } from './document-picker';
import type { PickedImage } from './picked-image';

/** Picked files lie in a cache that the system empties when it needs room. */
export const isFileThere = async ({ uri }: PickedImage): Promise<boolean> => new File(uri).exists;

/** The file's content or a hash of it: equal for a copy under any name, different for a corrected file. */
export const contentOf = async ({ uri, file }: PickedDocument) =>
  file ? file.text() : new File(uri).info({ md5: true }).md5;
