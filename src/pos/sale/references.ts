const digits = (value: number, length = 2) => String(value).padStart(length, '0');
const monthAndDay = (date: Date) => digits(date.getMonth() + 1) + digits(date.getDate());

/** "C270101-3": the third cart of the day. */
export function generateCartReference(titles: (string | null | undefined)[] = [], date = new Date()): string {
  const prefix = `C${digits(date.getFullYear() % 100)}${monthAndDay(date)}-`;
  return prefix + (titles.filter((title) => title?.startsWith(prefix)).length + 1);
}

/** The title of a sale. The backend adds a reference of its own. */
export const generateSaleReference = (storeId: number, index = 0, date = new Date()) =>
  `S${storeId}-${date.getFullYear()}${monthAndDay(date)}-${digits(index + 1, 4)}`;
