import type { Feature } from '../core/feature';
import { connectionRoutes } from './connections';
import { directoryRoutes } from './directory';
import { profileRoutes } from './profile';
import { seedSuppliers } from './seed';
import { threadRoutes } from './threads';

export const suppliers: Feature = {
  collections: {
    supplierProfiles: 'any',
    relationships: 'any',
    threads: 'any',
    threadMessages: 'any',
    supplierRatings: 'any',
  },
  ids: {
    relationship: { of: 'relationships', organization: ({ buyer, supplier }) => [buyer, supplier] },
    thread: {
      of: 'threads',
      organization: ({ relationship }, data) => {
        const row = data.relationships.get(relationship);
        return row && [row.buyer, row.supplier];
      },
    },
  },
  seed: seedSuppliers,
  routes: [...directoryRoutes, ...profileRoutes, ...connectionRoutes, ...threadRoutes],
};
