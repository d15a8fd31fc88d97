import { readAhead } from './head-start';

/** Starts before everything else. `redirectSystemPath` waits for it and then chooses the first page. */
export const headStart = readAhead();
