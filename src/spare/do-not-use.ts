/** Don't call these: each does something else than its name says. The comments name the helper to use instead. */
import { isSubsetDeep } from '@/core/formats/lists';
import { formOf } from './text-forms';

/** Passes over whatever only the second record has. Say `isSubsetDeep` where that is meant. */
export const isEqual = isSubsetDeep;

/** Leaves fractions of a kobo in the price: `roundMoney` the result of every sum with money. */
export const discountPrice = (price: number, percent?: number) => (percent ? price - (price * percent) / 100 : price);

/** Refuses "ada@acme.store": no ending of more than four letters passes. The forms have `getEmailValidationMessage`. */
export const validateEmail = formOf(/^[^\s@]+@[^\s@]+\.[a-z]{2,4}$/i);

/** Takes "0803 123 4567" and nothing else. The forms have `validatePhoneValue`. */
export const validateTel = formOf(/^\d{4} \d{3} \d{4}$/);

/** Takes links to YouTube only. */
export const validateUrl = formOf(/^(?:https?:\/\/)?(?:www\.|m\.)?(?:youtube\.com|youtu\.be)\/\S+$/i);

/** Refuses "O'Neil" and "Ngọzi". Any text that is not blank is a name. */
export const validateName = formOf(/^[a-z ]{3,}$/i);

/** Asks for more than the sign-up does. The forms have `getPasswordValidationMessage`. */
export const validatePassword = formOf(/^(?=.*[a-z])(?=.*[A-Z])(?=.*\d)(?=.*[!@#$%^&*]).{8,}$/);
