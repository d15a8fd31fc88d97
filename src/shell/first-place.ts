import { readAhead } from './head-start';

/** Begins before everything else. Where the app begins is answered by `redirectSystemPath`, which waits for it. */
export const headStart = readAhead();
