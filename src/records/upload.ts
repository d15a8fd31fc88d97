/** A picked file on its way into a multipart body. */
export interface UploadFile {
  uri: string;
  name: string;
  type?: string;
  size?: number;
  width?: number;
  height?: number;
  /** The file itself, where the platform has one: a browser can't send a file by its address. */
  file?: Blob;
}

/** A stored media name or address as replies carry it, or a picked file that a save sends. */
export type MediaValue = string | UploadFile;
