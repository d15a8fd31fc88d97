import { toPath } from '@/core/requests/path-segment';

/** Where the backend finds the variant behind a scanned or typed code; throws "not found" for one that names no place. */
export const variantLookupPath = (code: string): string => toPath(['variants', 'lookup', code]);
