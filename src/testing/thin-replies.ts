import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parseSync } from '@babel/core';
import { isRecord } from '@/core/is-record';
import type { Backend } from '../../dev-backend/backend';

// Real backends leave out empty fields or send `null` for them. The types in src/records tell which fields may be
// missing.

const words = (text: string) => text.trim().split(/\s+/);

/** Fields that change the meaning if they are missing: a user without a role, for instance, may do less. */
const TELLING = words(`
  current_org current_store assigned_stores role permissions store_permissions
  member_onboarding_required session token next previous
  Organization.stores CurrentOrganization.stores
  AuthUser.onboarding_intent AuthUser.is_referrable AuthUser.referral_profile
  OrganizationMember.organization_member_id OrganizationMember.membership_id AIConversation.store
  AffiliateNetwork.level1 AffiliateNetwork.level2 AffiliateTier.name
`);

/** `fillGaps` adds the missing fields of these records, so replies may lack all their fields… */
const FILLED = words(`
  StoreRecord StoreProfile StoreSettings Customer CustomerDetail StockBatch InventoryRow
  Product ProductListItem ProductDetails Variant VariantDetails VariantOnSale
  Sale SaleStore SaleCustomer SaleItem SaleDocument
  SalePayment SaleDelivery SaleReturn SaleRecordItem
`);
/** …except these. */
const ESSENTIAL = words(`
  id organization store product variant_id name full_name title created_at
  price quantity available_qty inventory_stock variants variants_count units_available
  items records record_type sale_item sold_at delivered_qty recent_sales
  total_price amount amount_paid status payment_status fulfillment_status
  document_type generated_at
`);

/** The required fields of a record, by which it is recognized, and the optional ones. */
type Shape = { required: string[]; all: string[]; optional: string[] };

type Node = { type: string; [part: string]: unknown };
const partOf = (node: unknown, part: string) => (node as Node | undefined)?.[part] as Node | undefined;
const partsOf = (node: unknown, part: string) => ((node as Node | undefined)?.[part] ?? []) as Node[];
const nameIn = (node: unknown) => String(partOf(node, 'name') ?? '');

function membersOf(type: Node | undefined, named: Map<string, Node>): Node[] {
  switch (type?.type) {
    case 'TSInterfaceDeclaration':
      return [
        ...partsOf(type, 'extends').flatMap((parent) =>
          membersOf(named.get(nameIn(partOf(parent, 'expression'))), named),
        ),
        ...partsOf(partOf(type, 'body'), 'body'),
      ];
    case 'TSTypeAliasDeclaration':
      return membersOf(partOf(type, 'typeAnnotation'), named);
    case 'TSTypeLiteral':
      return partsOf(type, 'members');
    case 'TSIntersectionType':
      return partsOf(type, 'types').flatMap((part) => membersOf(part, named));
    case 'TSTypeReference': {
      const name = nameIn(partOf(type, 'typeName'));
      if (name !== 'Pick' && name !== 'Omit') return membersOf(named.get(name), named);
      const [whole, names] = partsOf(partOf(type, 'typeParameters'), 'params');
      const listed = [names, ...partsOf(names, 'types')].map((one) => partOf(one, 'literal')?.value);
      return membersOf(whole, named).filter(
        (member) => listed.includes(nameIn(partOf(member, 'key'))) === (name === 'Pick'),
      );
    }
    default:
      return [];
  }
}

const mayBeNull = (member: Node) => {
  const type = partOf(partOf(member, 'typeAnnotation'), 'typeAnnotation');
  return type?.type === 'TSUnionType' && partsOf(type, 'types').some((part) => part.type === 'TSNullKeyword');
};

/** The record types inside a type: `{ … }`, `{ … }[]`, `{ … } | null`. */
function literalsIn(type: Node | undefined): Node[] {
  switch (type?.type) {
    case 'TSTypeLiteral':
      return [type];
    case 'TSArrayType':
      return literalsIn(partOf(type, 'elementType'));
    case 'TSUnionType':
      return partsOf(type, 'types').flatMap(literalsIn);
    default:
      return [];
  }
}

function readShapes(): Shape[] {
  const folder = join(__dirname, '../records');
  const named = new Map<string, Node>();
  for (const file of readdirSync(folder)) {
    const code = readFileSync(join(folder, file), 'utf8');
    const tree = parseSync(code, {
      filename: file,
      babelrc: false,
      configFile: false,
      parserOpts: { plugins: ['typescript'] },
    });
    for (const statement of tree?.program.body ?? []) {
      const declared = partOf(statement, 'declaration') ?? (statement as unknown as Node);
      if (/^TS(Interface|TypeAlias)/.test(declared.type)) named.set(nameIn(partOf(declared, 'id')), declared);
    }
  }
  return [...named].flatMap(([name, declared]) => shapesIn(name, membersOf(declared, named)));
}

/** The fields of a record, and those of the records inside it. */
function shapesIn(record: string, declared: Node[]): Shape[] {
  const fields = declared
    .filter(({ type }) => type === 'TSPropertySignature')
    .map((member) => ({ name: nameIn(partOf(member, 'key')), member }));
  const isOptional = ({ name, member }: (typeof fields)[number]) =>
    Boolean(member.optional) || mayBeNull(member) || (FILLED.includes(record) && !ESSENTIAL.includes(name));
  const mayLack = (field: (typeof fields)[number]) =>
    isOptional(field) && !TELLING.includes(field.name) && !TELLING.includes(`${record}.${field.name}`);
  const namesOf = (some: typeof fields) => some.map(({ name }) => name);
  return [
    {
      required: namesOf(fields.filter((field) => !isOptional(field))),
      all: namesOf(fields),
      optional: namesOf(fields.filter(mayLack)),
    },
    ...fields.flatMap(({ name, member }) =>
      literalsIn(partOf(partOf(member, 'typeAnnotation'), 'typeAnnotation')).flatMap((literal) =>
        shapesIn(`${record}.${name}`, partsOf(literal, 'members')),
      ),
    ),
  ];
}

const shapes = readShapes();

/** Recognizes a record by its field names. */
function shapeOf(record: object): Shape | undefined {
  const names = Object.keys(record);
  const known = ({ all }: Shape) => names.filter((name) => all.includes(name)).length;
  // A record without required fields is recognized if it has no other fields.
  const fits = shapes.filter((shape) =>
    shape.required.length ? shape.required.every((name) => name in record) : known(shape) === names.length,
  );
  return fits.sort((a, b) => known(b) - known(a) || a.all.length - b.all.length)[0];
}

/** Removes all optional fields from a reply. */
function thin(reply: unknown, how: 'null' | 'left out'): unknown {
  if (Array.isArray(reply)) return reply.map((item) => thin(item, how));
  if (!isRecord(reply)) return reply;
  const optional = new Set(shapeOf(reply)?.optional);
  const fields = Object.entries(reply).flatMap(([name, value]) => {
    if (!optional.has(name)) return [[name, thin(value, how)]];
    return how === 'null' ? [[name, null]] : [];
  });
  return Object.fromEntries(fields);
}

/** Makes a backend leave out all optional fields. */
export function answerThinly(backend: Backend, how: 'null' | 'left out'): void {
  const { fetch } = backend;
  backend.fetch = async (...given) => {
    const reply = await fetch(...given);
    if (!reply.ok || reply.status === 204 || !reply.headers.get('content-type')?.includes('json')) return reply;
    return Response.json(thin(await reply.json(), how), { status: reply.status, headers: reply.headers });
  };
}
