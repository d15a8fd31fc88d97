/** A user in another record. */
export interface Person {
  id: number;
  photo?: string | null;
  display_name?: string | null;
  full_name?: string | null;
  first_name?: string | null;
  last_name?: string | null;
  email?: string | null;
  role?: string | null;
}

/** A user in another record, with email and phone. */
export interface Contact extends Person {
  phone?: string | null;
  address?: string | PostalAddress | null;
}

export interface PostalAddress {
  country?: string | null;
  state?: string | null;
  city?: string | null;
  street?: string | null;
  postal_code?: string | null;
}

/** A record of which only the name is known. */
export interface NamedRef {
  id: number;
  name: string;
}
