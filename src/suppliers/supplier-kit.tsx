import { counted } from '@/core/formats/text';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { Chip2 } from '@/design/texts/chip';
import { StatusChip } from '@/design/texts/status-chip';
import type { PurchaseOrderStatus } from '@/records/purchase-order';
import type {
  BusinessType,
  RelationshipStatus,
  SupplierCatalogItem,
  SupplierProfile,
  SupplierVisibility,
} from '@/records/supplier';

const RELATIONSHIP_STATUS_COLOR = {
  pending: 'warningContainer',
  accepted: 'successContainer',
  declined: 'error',
  blocked: 'error',
} as const satisfies Record<RelationshipStatus, string>;

export const PO_STATUS_COLOR = {
  draft: 'secondaryContainer',
  submitted: 'infoContainer',
  approved: 'infoContainer',
  preparing: 'warningContainer',
  dispatched: 'warningContainer',
  delivered: 'successContainer',
  completed: 'successContainer',
  cancelled: 'error',
} as const satisfies Record<PurchaseOrderStatus, string>;

export const RelationshipChip = ({ status }: { status: RelationshipStatus }) => (
  <StatusChip status={status} map={RELATIONSHIP_STATUS_COLOR} />
);

export const VerifiedChip = ({ status }: { status: SupplierProfile['verification_status'] }) =>
  status === 'verified' ? <Chip2 size="sm" label="Verified" themeColor="successContainer" /> : null;

export const VISIBILITY_OPTIONS: { label: string; value: SupplierVisibility }[] = [
  { label: 'Public — anyone can find you', value: 'public' },
  { label: 'Private — connected orgs only', value: 'private' },
  { label: 'Invite only — requires invite code', value: 'invite_only' },
];

export const BUSINESS_TYPE_OPTIONS: { label: string; value: BusinessType }[] = [
  { label: 'Retail', value: 'retail' },
  { label: 'Wholesale', value: 'wholesale' },
  { label: 'Manufacturer', value: 'manufacturer' },
  { label: 'Distributor', value: 'distributor' },
];

export const RATING_OPTIONS = [1, 2, 3, 4, 5].map((value) => ({
  label: counted(value, 'star'),
  value,
}));

export const locationText = (...parts: (string | null | undefined)[]) =>
  parts.filter(Boolean).join(', ') || 'Location not set';

/** As an option of a select: "Melamine plate · White (950.00)". */
export const catalogItemLabel = ({ product_title, variant_label, supplier_price }: SupplierCatalogItem) =>
  `${[product_title, variant_label].filter(Boolean).join(' · ')} (${supplier_price})`;

/** Under the title of its product: "White · 950.00 · MOQ 24". */
export const catalogItemTerms = ({ variant_label, supplier_price, moq }: SupplierCatalogItem) =>
  [variant_label, supplier_price, `MOQ ${moq}`].filter(Boolean).join(' · ');

const wordsOf = (text: string) => [...new Set(text.toLowerCase().match(/[\p{L}\p{N}.]+/gu))].sort().join(' ');

/** Whether an order's line is about this item. The line has only a title, such as "Melamine plate White". */
export const isTitleOf = (title: string, { product_title, variant_label }: SupplierCatalogItem) =>
  wordsOf(title) === wordsOf(`${product_title} ${variant_label ?? ''}`);

/** Opens the public page of a supplier. */
export const goSupplierPublic = (supplierOrgId: number) => goTo(workspaceRoutes.supplier(supplierOrgId));
