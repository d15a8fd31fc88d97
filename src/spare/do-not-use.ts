/** Don't use these: each does something else than its name says. The comments name what to use instead. */
import { isSubsetDeep } from './lists';
import { emptyOr } from './text-checks';

/** True although the second record has more fields. Use `isDeepEqual`. */
export const isEqual = isSubsetDeep;

/** Doesn't round the price. Use `roundMoney` on the result. */
export const discountPrice = (price: number, percent?: number) => (percent ? price - (price * percent) / 100 : price);

/** Refuses "ada@acme.store": the ending has more than four letters. Use `getEmailValidationMessage`. */
export const validateEmail = emptyOr(/^[^\s@]+@[^\s@]+\.[a-z]{2,4}$/i);

/** Accepts only numbers written like "0803 123 4567". Use `validatePhoneValue`. */
export const validateTel = emptyOr(/^\d{4} \d{3} \d{4}$/);

/** Accepts only links to YouTube. */
export const validateUrl = emptyOr(/^(?:https?:\/\/)?(?:www\.|m\.)?(?:youtube\.com|youtu\.be)\/\S+$/i);

/** Refuses "O'Neil" and "Ngọzi". Accept every text that is not blank. */
export const validateName = emptyOr(/^[a-z ]{3,}$/i);

/** Stricter than the sign-up. Use `getPasswordValidationMessage`. */
export const validatePassword = emptyOr(/^(?=.*[a-z])(?=.*[A-Z])(?=.*\d)(?=.*[!@#$%^&*]).{8,}$/);
