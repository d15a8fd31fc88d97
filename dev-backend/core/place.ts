import type { OrganizationRow } from '../organizations/rows';
import { membershipOf, requireAccess, requireStanding, workplaceOf } from './access';
import type { Collection, Row } from './collection';
import type { Data } from './data';
import { denied, notFound, refusal } from './refusal';
import type { Route } from './route';

type Owner<Id = number | undefined> = (row: Row, data: Data) => Id;

/** The ids of all features, for code that handles any of them. */
export type PathIds = Record<
  string,
  { of: string; user?: Owner; organization?: Owner<number | number[] | undefined>; store?: Owner<number | number[]> }
>;

/** The ids in a path, by the names that a route uses for their rows. */
function idsIn(path: string): string[] {
  return [...path.matchAll(/:(\w+)Id\b/g)].map((match) => match[1] as string);
}

/** Throws at the start if a path has an id that no feature has declared: its rows would be open to everyone. */
export function checkIds({ path, options }: Route, ids: PathIds): void {
  for (const name of idsIn(path)) {
    const id = ids[name];
    if (!id) throw new Error(`${path}: no feature says whose data a ${name} is`);
    if (options.access === 'public' || (options.access === 'user' && !id.user)) {
      throw new Error(`${path}: a ${name} is not for everybody, so this route needs a stricter access`);
    }
  }
}

/** The rows in a path, with their stores and their organization. */
function rowsIn(path: string, params: Record<string, string>, ids: PathIds, data: Data, user: number) {
  const rows: Record<string, Row> = {};
  let stores: number[] | undefined;
  let organizations: (number | undefined)[] | undefined;

  for (const name of idsIn(path)) {
    const id = ids[name] as PathIds[string];
    const row = (data as unknown as Record<string, Collection<Row>>)[id.of]?.get(Number(params[`${name}Id`]));
    const words = name.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`);
    const missing = notFound(words.charAt(0).toUpperCase() + words.slice(1));
    if (!row) throw missing;

    // A row must belong to the row before it in the path: a variant to its product, a message to its conversation.
    const names = Object.keys(rows);
    if (names.some((outer) => outer in row && row[outer as keyof Row] !== rows[outer]?.id)) throw missing;
    if (id.user && id.user(row, data) !== user) throw missing;
    if (id.store) {
      const own = [id.store(row, data)].flat();
      stores = stores ? stores.filter((store) => own.includes(store)) : own;
      if (!stores.length) throw missing;
    }
    const places = [id.organization?.(row, data) ?? data.stores.get(stores?.[0])?.organization].flat();
    organizations = organizations?.[0] ? organizations.filter((place) => places.includes(place)) : places;
    if (!organizations.length) throw missing;
    rows[name] = row;
  }
  return { rows, stores, organizations };
}

/** The organization in the call's header. The user must be, or have been, a member. */
function organizationNamed(data: Data, user: number, headers: Headers): OrganizationRow | undefined {
  const named = headers.get('x-organization-id');
  if (!named) return undefined;
  const organization = data.organizations.get(Number(named));
  if (!organization || !membershipOf(data, user, organization.id)) {
    throw refusal(403, 'You do not have permission to work in this organization.');
  }
  return organization;
}

/** Finds the organization and the store of a call, and checks that the user may make it there. */
export function judge(
  { path, options: { access, anyOrganization } }: Route,
  params: Record<string, string>,
  ids: PathIds,
  data: Data,
  user: number,
  headers: Headers,
) {
  const named = anyOrganization ? undefined : organizationNamed(data, user, headers);
  const { rows, stores, organizations } = rowsIn(path, params, ids, data, user);
  if (access === 'public' || access === 'user') return { ...rows, organization: null, standing: null, store: null };

  const id = organizations?.find((one) => one === named?.id) ?? organizations?.[0];
  const organization = id ? data.organizations.get(id) : named;
  if (!organization) throw refusal(403, 'This call needs an organization to work in.');
  const standing = requireStanding(data, user, organization);
  requireAccess(access, standing);
  // A path with products but no store is about the stores where the user works, if they stock them.
  const open = stores?.filter((candidate) => standing.stores.includes(candidate));
  const current = workplaceOf(data, user, standing);
  const store = data.stores.get(open?.find((candidate) => candidate === current) ?? open?.[0]);
  if (stores && !store) throw denied();
  return { ...rows, organization, standing, store: store ?? null };
}
