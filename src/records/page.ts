/** A page of a list, as the app uses it. */
export interface PaginatedPage<Item> {
  results: Item[];
  next: string | null;
  previous: string | null;
  count?: number;
  /** The page number, for lists with numbered pages. */
  page?: number;
  /** The requested offset and limit, for lists with offsets. */
  offset?: number;
  limit?: number;
}
