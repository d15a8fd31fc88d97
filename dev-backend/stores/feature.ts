import type { Feature } from '../core/feature';
import { storeRoutes } from './routes';

export const stores: Feature = {
  collections: { stores: 101 },
  ids: { store: { of: 'stores', store: ({ id }) => id } },
  routes: storeRoutes,
};
