/*
 * Finds a name to show for a person whose record may be incomplete.
 */
import { inSentenceCase } from './text';

type Person = {
  display_name?: string | null;
  full_name?: string | null;
  first_name?: string | null;
  last_name?: string | null;
  email?: string | null;
  role?: string | null;
};

/** First and last name, or the one that is known. */
export const fullNameOf = (person?: Pick<Person, 'first_name' | 'last_name'> | null): string =>
  [person?.first_name, person?.last_name].filter(Boolean).join(' ').trim();

/**
 * `||` lets an empty field fall through to the next one. No person gives an empty text, a person
 * without any of these fields "User".
 */
export function getUserName(person?: Person | null): string {
  if (!person) return '';
  const name = person.display_name || person.full_name || fullNameOf(person) || person.email || person.role || 'User';
  return inSentenceCase(name);
}
