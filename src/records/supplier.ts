export type BusinessType = 'retail' | 'wholesale' | 'manufacturer' | 'distributor';
export type SupplierVisibility = 'public' | 'private' | 'invite_only';
/** Anything else, or nothing, means that nobody has verified the supplier. */
export type VerificationStatus = 'verified' | 'pending';

/** Another organization, as records of the supplier network name it. */
export interface OrganizationBrief {
  id: number;
  name: string;
  city?: string;
  state?: string;
}

/** What an organization tells as a supplier. Without one it is none. */
export interface SupplierProfile {
  about?: string;
  website?: string;
  phone?: string;
  email?: string;
  minimum_order?: number | string | null;
  payment_terms?: string;
  lead_time_days?: number | null;
  visibility: SupplierVisibility;
  invite_code?: string;
  business_types: BusinessType[];
  is_active?: boolean;
  verification_status?: VerificationStatus | string | null;
}

/** Its business types are saved by a call of their own. */
export type SupplierProfilePayload = Omit<SupplierProfile, 'business_types' | 'verification_status'> & {
  /** For the first save. */
  create?: boolean;
};

/** A supplier in the directory. */
export interface SupplierSearchResult {
  organization_id: number;
  name: string;
  city?: string;
  state?: string;
  /** Zero, as a number or as text, means that nobody has rated them yet. */
  average_rating?: number | string;
  verification_status?: VerificationStatus | string | null;
  about?: string;
  business_types: BusinessType[];
}

export interface SupplierSearchParams {
  q?: string;
  type?: BusinessType;
}

export interface PublicSupplierProfile {
  organization_name: string;
  average_rating?: number | string;
  rating_count?: number;
  verification_status?: VerificationStatus | string | null;
  about?: string;
  business_types?: BusinessType[];
  minimum_order?: number | string | null;
  payment_terms?: string;
  lead_time_days?: number | null;
  delivery_regions?: string[];
}

export type RelationshipStatus = 'pending' | 'accepted' | 'declined' | 'blocked';
export type RelationshipAction = 'accept' | 'decline' | 'block';

/** A buyer's connection to a supplier, which the buyer asked for. */
export interface SupplierRelationship {
  id: number;
  status: RelationshipStatus;
  message?: string;
  /** The buyer. */
  organization: OrganizationBrief;
  /** The supplier. */
  related_organization: OrganizationBrief;
}

export interface RelationshipListParams {
  /** Whom to list: the suppliers of the organization, or its customers. */
  as?: 'suppliers' | 'customers';
  status?: RelationshipStatus;
}

export interface ConnectionRequest {
  supplier_organization_id: number;
  message: string;
}

/** A variant that a supplier offers wholesale. */
export interface SupplierCatalogItem {
  id: number;
  product_title: string;
  variant_label?: string;
  supplier_price: string;
  /** The least that can be ordered. */
  moq: number;
  is_published?: boolean;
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

export type SupplierThread = { id: number; subject?: string; updated_at: string };

export interface ThreadMessage {
  id: number;
  /** The organization that wrote it. */
  sender_organization: number;
  body: string;
  created_at: string;
}

/** Each from 1 to 5. */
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
  customers?: number;
  pending_requests?: number;
  open_purchase_orders?: number;
  catalog_items?: number;
}
