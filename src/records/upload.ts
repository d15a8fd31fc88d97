/** A file that will be sent in a multipart body. */
export interface UploadFile {
  uri: string;
  name: string;
  type?: string;
  size?: number;
  width?: number;
  height?: number;
  /** The file itself, in a browser: browsers can't send a file by its address. */
  file?: Blob;
}

/** The name or address of a stored file, or a new file to send. */
export type MediaValue = string | UploadFile;
