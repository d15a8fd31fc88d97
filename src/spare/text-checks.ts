/**
 * Holds character sets and pattern checks for typed text. The `validate` functions accept an empty
 * text, while `isNumeric` and `isAlphaNum` reject it.
 */
export const alpha = 'abcdefghijklmnopqrstuvwxyz';
export const alphaNumeric = `${alpha}0123456789`;
export const alphaNumSym = `${alphaNumeric}%@/,.-+:' `;

/** Also accepts an empty text, because required fields have a check of their own. */
export const emptyOr = (pattern: RegExp) => (text: string) => text === '' || pattern.test(text);

export const validateUsername = emptyOr(/^[\w.-]{3,}$/);
export const validateNumber = emptyOr(/^\d+$/);
/**
 * Like the time checks below, this tests the digits and separators, not whether the date exists.
 */
export const validateDate = emptyOr(/^\d{4}-\d{2}-\d{2}$/);
export const validateTime = emptyOr(/^\d{2}:\d{2}:\d{2}$/);
export const validateDateTime = emptyOr(/^\d{4}-\d{2}-\d{2} \d{2}:\d{2}:\d{2}$/);
export const validateText = emptyOr(/^[a-z\d .,!?]+$/i);

export const isNumeric = (text: string) => /^[\d,.]+$/.test(text);
export const isAlphaNum = (text: string) => /^[a-z\d]+$/i.test(text);
