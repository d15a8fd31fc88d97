import type { RelationshipStatus, SupplierProfile, SupplierRating, ThreadMessage } from '@/records/supplier';
import type { Collection } from '../core/collection';

export interface SupplierProfileRow extends SupplierProfile {
  id: number;
  organization: number;
  delivery_regions: string[];
}

/** A buyer's connection to a supplier, both by organization. */
export interface RelationshipRow {
  id: number;
  buyer: number;
  supplier: number;
  status: RelationshipStatus;
  message: string;
  created_at: string;
}

export interface ThreadRow {
  id: number;
  relationship: number;
  subject: string;
  updated_at: string;
}

export interface ThreadMessageRow extends ThreadMessage {
  thread: number;
}

interface SupplierRatingRow extends SupplierRating {
  id: number;
  /** The buyer, who rates. */
  organization: number;
  created_at: string;
}

declare module '../core/data' {
  interface Collections {
    supplierProfiles: Collection<SupplierProfileRow>;
    relationships: Collection<RelationshipRow>;
    threads: Collection<ThreadRow>;
    threadMessages: Collection<ThreadMessageRow>;
    supplierRatings: Collection<SupplierRatingRow>;
  }
  interface PathRows {
    relationship: RelationshipRow;
    thread: ThreadRow;
  }
}
