import type { Contact, Person } from '@/records/person';
import type { Data } from '../core/data';

export function fullName({ first_name, last_name }: { first_name: string; last_name: string }): string {
  return `${first_name} ${last_name}`.trim();
}

/** A user as other records name them. */
export function person(data: Data, id: number | null) {
  const user = data.users.get(id);
  if (!user) return null;
  const { photo, display_name, first_name, last_name, email } = user;
  return {
    id: user.id,
    photo,
    display_name,
    full_name: fullName(user),
    first_name,
    last_name,
    email,
  } satisfies Person;
}

/** A user as colleagues see them, with phone and address. */
export function contact(data: Data, id: number): Contact | null {
  const known = person(data, id);
  const user = data.users.get(id);
  return known && user ? { ...known, phone: user.phone, address: user.address } : null;
}
