export type ExportDataType = 'sales' | 'inventory';
export type ExportFormat = 'csv' | 'pdf';
export type ExportDelivery = 'download' | 'email' | 'cloud-link';
export type ExportPeriod = '7d' | '30d' | '90d' | '365d' | 'custom';
export type ExportScope = 'current-store' | 'all';

/** What of a business's data goes into a file, and how the file reaches the user. */
export interface ExportRequest {
  data_types: ExportDataType[];
  format: ExportFormat;
  delivery_method: ExportDelivery;
  filters: {
    sales_date_range: ExportPeriod;
    /** The first and the last day of a custom period. */
    sales_start_date?: string;
    sales_end_date?: string;
    inventory_scope: ExportScope;
  };
}

/** The backend at work on a file. */
export interface ExportJob {
  id: number;
  status: 'pending' | 'processing' | 'ready' | 'failed';
  error?: string | null;
}

/** Whoever has the address gets the file, until it expires. */
export interface ExportCloudLink {
  cloud_url: string;
  expires_at?: string | null;
}
