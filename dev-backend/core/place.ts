import type { OrganizationRow } from '../organizations/rows';
import { membershipOf, requireAccess, requireStanding, workplaceOf } from './access';
import type { Collection, Row } from './collection';
import type { Data } from './data';
import { denied, notFound, refusal } from './refusal';
import type { Route } from './route';

type Owner<Id = number | undefined> = (row: Row, data: Data) => Id;

/** The ids of all features, for code that doesn't know which one it has before it. */
export type PathIds = Record<
  string,
  { of: string; user?: Owner; organization?: Owner<number | number[] | undefined>; store?: Owner<number | number[]> }
>;

/** The ids in a path, by the names that their rows have in a call. */
function idsIn(path: string): string[] {
  return [...path.matchAll(/:(\w+)Id\b/g)].map((match) => match[1] as string);
}

/** Nobody may forget whose data a route shows, so an id that no feature has declared stops the start. */
export function checkIds({ path, options }: Route, ids: PathIds): void {
  for (const name of idsIn(path)) {
    const id = ids[name];
    if (!id) throw new Error(`${path}: no feature says whose data a ${name} is`);
    if (options.access === 'public' || (options.access === 'user' && !id.user)) {
      throw new Error(`${path}: a ${name} is not for everybody, so this route needs a stricter access`);
    }
  }
}

/** The rows that a path names, and the stores and the organization where they lie. */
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

    // A row at the wrong address isn't there: the variant of another product, the message of another person.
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

/** The organization that the client says it works in: one where the user is, or was, a member. */
function organizationNamed(data: Data, user: number, headers: Headers): OrganizationRow | undefined {
  const named = headers.get('x-organization-id');
  if (!named) return undefined;
  const organization = data.organizations.get(Number(named));
  if (!organization || !membershipOf(data, user, organization.id)) {
    throw refusal(403, 'You do not have permission to work in this organization.');
  }
  return organization;
}

/** Finds out where a call is made and whether its user may make it there. */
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
  // A path that names goods but no store means those where the user works, if they are kept there.
  const open = stores?.filter((candidate) => standing.stores.includes(candidate));
  const current = workplaceOf(data, user, standing);
  const store = data.stores.get(open?.find((candidate) => candidate === current) ?? open?.[0]);
  if (stores && !store) throw denied();
  return { ...rows, organization, standing, store: store ?? null };
}
