/** A user as other records mention them. */
export interface Person {
  id: number;
  photo?: string | null;
  display_name?: string;
  full_name?: string;
  first_name?: string;
  last_name?: string;
  email?: string;
  role?: string;
}

/** The same with the ways to reach them. */
export interface Contact extends Person {
  phone?: string;
  address?: string | PostalAddress | null;
}

export interface PostalAddress {
  country?: string;
  state?: string;
  city?: string;
  street?: string;
  postal_code?: string;
}

/** A record that is mentioned by name only. */
export interface NamedRef {
  id: number;
  name: string;
}
