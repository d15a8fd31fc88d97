export const alpha = 'abcdefghijklmnopqrstuvwxyz';
export const alphaNumeric = `${alpha}0123456789`;
export const alphaNumSym = `${alphaNumeric}%@/,.-+:' `;

/** An empty text passes: whether a field may stay empty is another question. */
export const formOf = (pattern: RegExp) => (text: string) => text === '' || pattern.test(text);

export const validateUsername = formOf(/^[\w.-]{3,}$/);
export const validateNumber = formOf(/^\d+$/);
export const validateDate = formOf(/^\d{4}-\d{2}-\d{2}$/);
export const validateTime = formOf(/^\d{2}:\d{2}:\d{2}$/);
export const validateDateTime = formOf(/^\d{4}-\d{2}-\d{2} \d{2}:\d{2}:\d{2}$/);
export const validateText = formOf(/^[a-z\d .,!?]+$/i);

export const isNumeric = (text: string) => /^[\d,.]+$/.test(text);
export const isAlphaNum = (text: string) => /^[a-z\d]+$/i.test(text);
