import type { Choice } from '@/forms/choice-sheet';
import type { ExportDelivery, ExportFormat, ExportPeriod, ExportRequest, ExportScope } from '@/records/data-export';

export const PERIODS: Choice<ExportPeriod>[] = [
  { value: '7d', label: 'Last 7 days', icon: 'calendar-outline' },
  { value: '30d', label: 'Last 30 days', icon: 'calendar-outline' },
  { value: '90d', label: 'Last 90 days', icon: 'calendar-outline' },
  { value: '365d', label: 'Last 12 months', icon: 'calendar-outline' },
  { value: 'custom', label: 'Custom range', icon: 'calendar-outline' },
];

export const SCOPES: Choice<ExportScope>[] = [
  {
    value: 'current-store',
    label: 'Current store',
    description: 'Only export inventory from active store',
    icon: 'storefront-outline',
  },
  {
    value: 'all',
    label: 'All products in organization',
    description: 'Export inventory across every organization store',
    icon: 'storefront-outline',
  },
];

export const FORMATS: Choice<ExportFormat>[] = [
  { value: 'csv', label: 'CSV', description: 'Best for spreadsheet analysis and reporting', icon: 'grid-outline' },
  { value: 'pdf', label: 'PDF', description: 'Best for reports and archival', icon: 'document-outline' },
];

export const DELIVERIES: Choice<ExportDelivery>[] = [
  {
    value: 'download',
    label: 'Signed download link',
    description: 'Opens a time-limited cloud download in the browser. This is not a private in-app file stream.',
    icon: 'cloud-download-outline',
  },
  {
    value: 'email',
    label: 'Email to account',
    description: 'Receive the file as an email attachment when the export is ready.',
    icon: 'mail-outline',
  },
  {
    value: 'cloud-link',
    label: 'Copy signed link',
    description: 'Copy a shareable signed link. The link expires and cannot be reused after expiry.',
    icon: 'link-outline',
  },
];

export const USUAL_EXPORT: ExportRequest = {
  data_types: ['sales', 'inventory'],
  format: 'csv',
  delivery_method: 'download',
  filters: { sales_date_range: '30d', inventory_scope: 'current-store' },
};
