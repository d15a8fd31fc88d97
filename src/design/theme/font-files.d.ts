declare module '*.ttf' {
  /** A number on a phone, an address in a browser. */
  const file: number | string;
  export default file;
}
