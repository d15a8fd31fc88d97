export type BusinessType = 'retail' | 'wholesale' | 'manufacturer' | 'distributor';
export type SupplierVisibility = 'public' | 'private' | 'invite_only';
/** Any other value, or a missing one, means "not verified". */
export type VerificationStatus = 'verified' | 'pending';

/** Another organization in the supplier network. */
export interface OrganizationBrief {
  id: number;
  name: string;
  city?: string | null;
  state?: string | null;
}

/** The supplier profile of an organization. An organization without one is not a supplier. */
export interface SupplierProfile {
  about?: string | null;
  website?: string | null;
  phone?: string | null;
  email?: string | null;
  minimum_order?: number | string | null;
  payment_terms?: string | null;
  lead_time_days?: number | null;
  visibility: SupplierVisibility;
  invite_code?: string | null;
  business_types: BusinessType[];
  is_active: boolean;
  verification_status?: VerificationStatus | string | null;
}

/** The fields of a save. The business types have a call of their own. */
export type SupplierProfilePayload = Omit<SupplierProfile, 'business_types' | 'verification_status'> & {
  /** The organization has no profile yet. */
  create?: boolean;
};

/** A supplier in the directory. */
export interface SupplierSearchResult {
  organization_id: number;
  name: string;
  city?: string | null;
  state?: string | null;
  /** The average rating. Zero, as a number or a text, means that there is none. */
  average_rating?: number | string | null;
  verification_status?: VerificationStatus | string | null;
  about?: string | null;
  business_types: BusinessType[];
}

export interface SupplierSearchParams {
  q?: string;
  type?: BusinessType;
}

export interface PublicSupplierProfile {
  organization_name: string;
  average_rating?: number | string | null;
  rating_count?: number | null;
  verification_status?: VerificationStatus | string | null;
  about?: string | null;
  business_types?: BusinessType[] | null;
  minimum_order?: number | string | null;
  payment_terms?: string | null;
  lead_time_days?: number | null;
  delivery_regions?: string[] | null;
}

export type RelationshipStatus = 'pending' | 'accepted' | 'declined' | 'blocked';
export type RelationshipAction = 'accept' | 'decline' | 'block';

/** A buyer's connection to a supplier. The buyer asks for it. */
export interface SupplierRelationship {
  id: number;
  status: RelationshipStatus;
  message?: string | null;
  /** The buying organization. */
  organization: OrganizationBrief;
  /** The supplying organization. */
  related_organization: OrganizationBrief;
}

export interface RelationshipListParams {
  /** Lists the organization's suppliers or its customers. */
  as?: 'suppliers' | 'customers';
  status?: RelationshipStatus;
}

export interface ConnectionRequest {
  supplier_organization_id: number;
  message: string;
}

/** A variant that a supplier sells wholesale. */
export interface SupplierCatalogItem {
  id: number;
  product_title: string;
  variant_label?: string | null;
  supplier_price: string;
  /** The smallest order. */
  moq: number;
  is_published: boolean;
}

export interface CatalogItemDraft {
  variant_id: number;
  supplier_price: string;
  moq: number;
  is_published: boolean;
}

export interface CatalogImport {
  store_id: number;
  catalog_item_ids: number[];
  markup_percent: number;
}

export type SupplierThread = { id: number; subject?: string | null; updated_at: string };

export interface ThreadMessage {
  id: number;
  /** The organization that wrote the message. */
  sender_organization: number;
  body: string;
  created_at: string;
}

/** A buyer's rating after an order. Each mark is from 1 to 5. */
export interface SupplierRating {
  supplier_organization_id: number;
  purchase_order_id: number;
  delivery: number;
  quality: number;
  communication: number;
  pricing: number;
  comment: string;
}

export interface SupplierAnalytics {
  customers?: number | null;
  pending_requests?: number | null;
  open_purchase_orders?: number | null;
  catalog_items?: number | null;
}
