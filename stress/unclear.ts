/** What stands where nobody knows whether something was done: no answer came, or the backend had a problem. */
export const UNCLEAR = /may or may not|isn't certain|may have been done|^No answer came/;
