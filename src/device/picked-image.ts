export type PickedImage = {
  uri: string;
  type?: string;
  name?: string;
  size?: number;
  width?: number;
  height?: number;
  /** The file itself, in a browser. */
  file?: Blob;
};
