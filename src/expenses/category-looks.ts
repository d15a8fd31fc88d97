import type { GlyphName } from '@/design/pictures/glyph';
import type { SelectOption } from '@/records/option';

/** The pictures that a category can have, by their names in the kit's icon set. */
const icons = {
  Cash: 'cash',
  Wallet: 'wallet-outline',
  Bank: 'bank-outline',
  Card: 'credit-card-outline',
  Cart: 'cart-outline',
  Shopping: 'shopping-outline',
  Package: 'package-variant-closed',
  Truck: 'truck-outline',
  Fuel: 'gas-station-outline',
  Car: 'car-outline',
  Bus: 'bus',
  Home: 'home-outline',
  Office: 'office-building-outline',
  Rent: 'home-city-outline',
  Food: 'food-outline',
  Coffee: 'coffee-outline',
  Power: 'flash-outline',
  Water: 'water-outline',
  Internet: 'wifi',
  Phone: 'phone-outline',
  Tools: 'tools',
  Repair: 'hammer-wrench',
  People: 'account-group-outline',
  Salary: 'account-cash-outline',
  Briefcase: 'briefcase-outline',
  Document: 'file-document-outline',
  Tax: 'receipt',
  Marketing: 'bullhorn-outline',
  Tag: 'tag-outline',
  Gift: 'gift-outline',
  Calendar: 'calendar-month-outline',
  Insurance: 'shield-check-outline',
  Cleaning: 'broom',
  Security: 'lock-outline',
  Medical: 'medical-bag',
  Education: 'school-outline',
  Printer: 'printer-outline',
  Supplies: 'paperclip',
  Chart: 'chart-line',
  Settings: 'cog-outline',
  Entertainment: 'movie-open-outline',
  Misc: 'dots-horizontal-circle-outline',
} satisfies Record<string, GlyphName>;

export const EXPENSE_CATEGORY_ICONS: SelectOption[] = Object.entries(icons).map(([label, value]) => ({ label, value }));

export const DEFAULT_EXPENSE_CATEGORY_ICON = icons.Cash;
export const DEFAULT_EXPENSE_CATEGORY_COLOR = '#4B0082';
