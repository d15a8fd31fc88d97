/** One page of a list, whatever form the backend's reply had. */
export interface PaginatedPage<Item> {
  results: Item[];
  next: string | null;
  previous: string | null;
  count?: number;
  /** The page asked for, in lists that are paged by number. */
  page?: number;
  /** What was asked for, in lists that are paged by offset. */
  offset?: number;
  limit?: number;
}
