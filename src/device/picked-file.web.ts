import type { PickedImage } from './picked-image';

/** A page keeps its picked files only until it is loaded anew. */
export const isFileThere = async ({ file }: PickedImage): Promise<boolean> => file instanceof Blob;
