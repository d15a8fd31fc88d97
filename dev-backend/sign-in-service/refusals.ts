/** The sign-in service's errors: status, message and parameter by code. */
const refusals = {
  form_identifier_not_found: [422, "Couldn't find your account.", 'identifier'],
  form_password_incorrect: [422, 'Password is incorrect. Try again, or use another method.', 'password'],
  form_identifier_exists: [422, 'That email address is taken. Please try another.', 'email_address'],
  form_password_length_too_short: [422, 'Passwords must be 8 characters or more.', 'password'],
  form_code_incorrect: [422, 'Incorrect code', 'code'],
  verification_already_verified: [400, 'This verification has already been verified.', undefined],
  strategy_for_user_invalid: [422, 'The verification strategy is not valid for this account', undefined],
  resource_not_found: [404, 'Not found', undefined],
} as const;

type RefusalCode = keyof typeof refusals;

export class ServiceRefusal extends Error {
  constructor(readonly code: RefusalCode) {
    super(code);
  }

  get status() {
    return refusals[this.code][0];
  }

  get body() {
    const [, longMessage, paramName] = refusals[this.code];
    return { errors: [{ code: this.code, message: longMessage, longMessage, meta: { paramName } }] };
  }
}
