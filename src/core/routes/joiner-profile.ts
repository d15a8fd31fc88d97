/**
 * Turns what a new member typed into the payload that confirms the profile, and tells whether a
 * required text is filled in. Both go through `textOf`, so text of only spaces counts as empty.
 */
type JoinerProfile = {
  first_name?: string | null;
  last_name?: string | null;
  phone?: string | null;
  display_name?: string | null;
  passcode_configured?: boolean;
};

/**
 * Without the `??`, null would become the text "null".
 */
const textOf = (value: unknown) => String(value ?? '').trim();

/** The details that a new member confirms. */
export function buildJoinerProfilePayload(profile: JoinerProfile) {
  const first_name = textOf(profile.first_name);
  return {
    action: 'confirm_profile' as const,
    first_name,
    last_name: textOf(profile.last_name),
    phone: textOf(profile.phone),
    display_name: textOf(profile.display_name || first_name),
    passcode_configured: Boolean(profile.passcode_configured),
  };
}

export const isJoinerProfileReady = (value: unknown) => textOf(value) !== '';
