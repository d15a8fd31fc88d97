import type { PickedImage } from './picked-image';

/** Always false: a browser forgets picked files when the page reloads. */
export const isFileThere = async ({ file }: PickedImage): Promise<boolean> => file instanceof Blob;
