/** Does nothing any more: lists are loaded when they are opened. */
export const renewListsOf = (..._given: unknown[]) => undefined;
