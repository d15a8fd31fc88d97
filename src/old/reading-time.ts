/** Nobody has read a change any sooner. */
export const READING_MS = 1000;
