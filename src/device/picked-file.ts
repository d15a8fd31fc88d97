import { File } from 'expo-file-system';
import type { PickedImage } from './picked-image';

/** Whether the file still exists. Picked files are in a cache that the system empties when it needs space. */
export const isFileThere = async ({ uri }: PickedImage): Promise<boolean> => new File(uri).exists;
