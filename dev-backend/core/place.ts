import type { OrganizationRow } from '../organizations/rows';
import { membershipOf, requireAccess, requireStanding } from './access';
import type { Collection, Row } from './collection';
import type { Data } from './data';
import { denied, notFound, refusal } from './refusal';
import type { Route } from './route';

/** Whose something is: one user's, or one organization's, or one store's and with it its organization's. */
type Place = Partial<Record<'user' | 'organization' | 'store', number | null>>;

/** The ids of all features, for code that doesn't know which one it has before it. */
export type PathIds = Record<
  string,
  { of: string } & { [Owner in keyof Place]: (row: Row, data: Data) => number | null | undefined }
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

function placeOf(row: Row, id: PathIds[string], data: Data): Place {
  if (id.user) return { user: id.user(row, data) };
  const store = data.stores.get(id.store?.(row, data));
  return { organization: store?.organization ?? id.organization?.(row, data), store: store?.id };
}

/** Whether something lies where the earlier ids of the path lead, or belongs to the caller. */
function isWithin(outer: Place, inner: Place): boolean {
  if ('user' in inner) return inner.user === outer.user;
  if (!inner.organization) return false;
  return (['organization', 'store'] as const).every((owner) => !outer[owner] || outer[owner] === inner[owner]);
}

/** The rows that a path names. One at the wrong address isn't there: another store's sale, another person's message. */
function rowsIn(path: string, params: Record<string, string>, ids: PathIds, data: Data, place: Place) {
  const rows: Record<string, Row> = {};
  for (const name of idsIn(path)) {
    const id = ids[name] as PathIds[string];
    const row = (data as unknown as Record<string, Collection<Row>>)[id.of]?.get(Number(params[`${name}Id`]));
    const own = row && placeOf(row, id, data);
    if (!own || !isWithin(place, own)) throw notFound(name.charAt(0).toUpperCase() + name.slice(1));
    Object.assign(place, own);
    rows[name] = row;
  }
  return rows;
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
  const place: Place = { user };
  const rows = rowsIn(path, params, ids, data, place);
  if (access === 'public' || access === 'user') return { ...rows, organization: null, standing: null, store: null };

  const organization = place.organization ? data.organizations.get(place.organization) : named;
  if (!organization) throw refusal(403, 'This call needs an organization to work in.');
  const standing = requireStanding(data, user, organization);
  requireAccess(access, standing);
  const store = data.stores.get(place.store) ?? null;
  if (store && !standing.stores.includes(store.id)) throw denied();
  return { ...rows, organization, standing, store };
}
