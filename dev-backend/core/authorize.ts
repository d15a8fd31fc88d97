import type { OrganizationRow } from '../organizations/rows';
import { currentStoreOf, membershipOf, requireAccess, requireStanding } from './access';
import type { Collection, Row } from './collection';
import type { Data } from './data';
import { denied, notFound, refusal } from './refusal';
import type { Route } from './route';

type Owner<Id> = (row: Row, data: Data) => Id | undefined;

/** The `ids` of all features together. */
export type PathIds = Record<
  string,
  { of: string; user?: Owner<number>; organization?: Owner<number | number[]>; store?: Owner<number | number[]> }
>;

/** "customer" for "/customers/:customerId/". */
const idsIn = (path: string): string[] => [...path.matchAll(/:(\w+)Id\b/g)].map((match) => match[1] as string);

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

/** The stores and the organizations that a row belongs to. */
function ownersOf(row: Row, { store, organization }: PathIds[string], data: Data) {
  if (store) {
    const stores = [store(row, data) ?? []].flat();
    return { stores, organizations: stores.flatMap((id) => data.stores.get(id)?.organization ?? []) };
  }
  const owner = organization?.(row, data);
  return { organizations: owner ? [owner].flat() : undefined };
}

/** The ids that all lists contain. Undefined without a list. */
function commonIds(lists: number[][]): number[] | undefined {
  return lists.length ? lists.reduce((common, list) => common.filter((id) => list.includes(id))) : undefined;
}

/** The rows of the ids in a path, with the organizations and the stores to which all of them belong. */
function rowsIn(path: string, params: Record<string, string>, ids: PathIds, data: Data, user: number) {
  const rows: Record<string, Row> = {};
  const organizations: number[][] = [];
  const stores: number[][] = [];

  for (const name of idsIn(path)) {
    const id = ids[name] as PathIds[string];
    const row = (data as unknown as Record<string, Collection<Row>>)[id.of]?.get(Number(params[`${name}Id`]));
    const missing = notFound(name.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`));
    if (!row || (id.user && id.user(row, data) !== user)) throw missing;
    // A row must belong to the rows before it in the path: a variant to its product.
    if (Object.keys(rows).some((outer) => outer in row && row[outer as keyof Row] !== rows[outer]?.id)) throw missing;
    rows[name] = row;

    const owners = ownersOf(row, id, data);
    if (owners.stores) stores.push(owners.stores);
    if (owners.organizations) organizations.push(owners.organizations);
    if (commonIds(stores)?.length === 0 || commonIds(organizations)?.length === 0) throw missing;
  }
  return { rows, organizations: commonIds(organizations), stores: commonIds(stores) };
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

/** Checks that the user may make a call, and finds the rows in its path, its organization and its store. */
export function authorize(
  { path, options: { access, anyOrganization } }: Route,
  params: Record<string, string>,
  headers: Headers,
  ids: PathIds,
  data: Data,
  user: number,
) {
  const named = anyOrganization ? undefined : organizationNamed(data, user, headers);
  const { rows, organizations, stores } = rowsIn(path, params, ids, data, user);
  if (access === 'public' || access === 'user') return { ...rows, organization: null, standing: null, store: null };

  // The header decides if the path names no organization, or several: an order has a buyer and a supplier.
  const isFromHeader = named && (!organizations || organizations.includes(named.id));
  const organization = isFromHeader ? named : data.organizations.get(organizations?.[0]);
  if (!organization) throw refusal(403, 'This call needs an organization to work in.');
  const standing = requireStanding(data, user, organization);
  requireAccess(access, standing);

  // A product can be in several stores: the one where the user works now comes first.
  const open = stores?.filter((id) => standing.stores.includes(id));
  const current = currentStoreOf(data, user, standing);
  const store = data.stores.get(open?.find((id) => id === current) ?? open?.[0]);
  if (stores && !store) throw denied();
  return { ...rows, organization, standing, store: store ?? null };
}
