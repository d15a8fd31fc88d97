export type ExportDataType = 'sales' | 'inventory';
export type ExportFormat = 'csv' | 'pdf';
export type ExportDelivery = 'download' | 'email' | 'cloud-link';
export type ExportPeriod = '7d' | '30d' | '90d' | '365d' | 'custom';
export type ExportScope = 'current-store' | 'all';

/** Which data is exported, and how the user gets the file. */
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

/** An export that the backend is preparing. */
export interface ExportJob {
  id: number;
  status: 'pending' | 'processing' | 'ready' | 'failed';
  error?: string | null;
}

/** Anyone with this address can load the file until it expires. */
export interface ExportCloudLink {
  cloud_url: string;
  expires_at?: string | null;
}
