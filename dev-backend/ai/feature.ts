import type { Feature } from '../core/feature';
import { chatRoutes } from './chat-routes';
import { helpRoutes } from './help-routes';
import { seedConversations } from './seed';

export const ai: Feature = {
  collections: { aiConversations: 'any', aiMessages: 'any' },
  ids: {
    conversation: {
      of: 'aiConversations',
      user: ({ user }) => user,
      organization: ({ organization }) => organization ?? undefined,
    },
    helpConversation: {
      of: 'aiConversations',
      user: ({ user, organization }) => (organization === null ? user : undefined),
    },
  },
  routes: [...chatRoutes, ...helpRoutes],
  seed: seedConversations,
};
