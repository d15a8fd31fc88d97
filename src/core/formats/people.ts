import { capitalize } from './text';

type Person = {
  display_name?: string | null;
  full_name?: string | null;
  first_name?: string | null;
  last_name?: string | null;
  email?: string | null;
  role?: string | null;
};

export function getUserName(person?: Person | null): string {
  if (!person) return '';
  const bothNames = [person.first_name, person.last_name].filter(Boolean).join(' ').trim();
  const name = person.display_name || person.full_name || bothNames || person.email || person.role || 'User';
  return capitalize(name.toLowerCase());
}
