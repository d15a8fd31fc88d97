import { File } from 'expo-file-system';
import type { PickedImage } from './picked-image';

/** Picked files lie in a cache that the system empties when it needs room. */
export const isFileThere = async ({ uri }: PickedImage): Promise<boolean> => new File(uri).exists;
