export type NumberFormat = 'full' | 'compact';
export type DefaultDateRange = '7d' | '30d' | '90d' | '365d';

/** How a user wants figures shown, kept on the device and by the backend. */
export interface AppDisplayPreferences {
  number_format: NumberFormat;
  default_date_range: DefaultDateRange;
}
