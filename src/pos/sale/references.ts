const digits = (value: number, length = 2) => String(value).padStart(length, '0');
const monthAndDay = (date: Date) => digits(date.getMonth() + 1) + digits(date.getDate());

/** Names a new cart after its day, and by how many carts of that day there are. */
export function generateCartReference(titles: (string | null | undefined)[] = [], date = new Date()): string {
  const prefix = `C${digits(date.getFullYear() % 100)}${monthAndDay(date)}-`;
  return prefix + (titles.filter((title) => title?.startsWith(prefix)).length + 1);
}

/** Names a sale until the backend gives it a reference of its own. */
export const generateSaleReference = (storeId: number, index = 0, date = new Date()) =>
  `S${storeId}-${date.getFullYear()}${monthAndDay(date)}-${digits(index + 1, 4)}`;
