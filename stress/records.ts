import { valueAt, withValueAt } from '@/forms/form-rules';
import type { Backend } from '../dev-backend/backend';
import type { Random } from '../dev-backend/core/random';
import type { Facts } from './sights';

type Data = Backend['data'];

const words = (random: Random) => `${random.pick(['Old', 'New', 'Blue', 'Small'])} ${random.between(100, 999)}`;
const phoneNumber = (random: Random) => `+234803120${random.between(1000, 9999)}`;
const between = (first: number, last: number) => (random: Random) => String(random.between(first, last));

/** What people change of a record, also on pages other than its form, and what they put there. */
const CHANGES = {
  stores: { about: words, phone2: phoneNumber, 'address.street': words, geofence_radius_m: between(100, 900) },
  // Each price is at least the one before it.
  variants: {
    barcode: words,
    size: words,
    'price.cost': between(1, 100),
    'price.final': between(101, 200),
    'price.initial': between(201, 300),
  },
  expenses: { title: words, notes: words, amount: between(100, 9999) },
};

export type Kind = keyof typeof CHANGES;

/** The forms in which they do so: the fields, and where their values stand in the record. */
export const FORMS = {
  store: { kind: 'stores', within: '', fields: ['about', 'phone2', 'address.street'] },
  variant: { kind: 'variants', within: '', fields: ['barcode', 'size'] },
  price: { kind: 'variants', within: 'price.', fields: ['cost', 'final', 'initial'] },
  expense: { kind: 'expenses', within: '', fields: ['title', 'notes', 'amount'] },
} as const satisfies Record<string, { kind: Kind; within: string; fields: string[] }>;

export type FormName = keyof typeof FORMS;

type Make = Record<string, (random: Random) => string>;

/** Another value for a field of a record, as it is typed. */
export const newValue = (kind: Kind, field: string, random: Random): string =>
  (CHANGES[kind] as Make)[field]?.(random) ?? '';

const rowOf = (data: Data, kind: Kind, id: number) => data[kind].get(id) as object;

/** All that a record holds, field by field: "address.street". */
export function factsOf(data: Data, kind: Kind, id: number): Facts {
  const facts: Facts = {};
  const note = (value: unknown, path: string) => {
    if (typeof value !== 'object' || value === null) facts[path] = String(value ?? '');
    else for (const [name, part] of Object.entries(value)) note(part, path ? `${path}.${name}` : name);
  };
  note(rowOf(data, kind, id), '');
  return facts;
}

/** Somebody else changes one field of a record. */
export function changeRecord(data: Data, kind: Kind, id: number, random: Random) {
  const row = rowOf(data, kind, id);
  const field = random.pick(Object.keys(CHANGES[kind]));
  const value = newValue(kind, field, random);
  data[kind].update(id, withValueAt(row, field, typeof valueAt(row, field) === 'number' ? Number(value) : value));
}
