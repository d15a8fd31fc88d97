/** A user as other records mention them. */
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

/** The same with the ways to reach them. */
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

/** A record that is mentioned by name only. */
export interface NamedRef {
  id: number;
  name: string;
}
