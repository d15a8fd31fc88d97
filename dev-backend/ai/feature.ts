import type { Feature } from '../core/feature';
import { chatRoutes } from './chat-routes';
import { helpRoutes } from './help-routes';
import { memoryRoutes } from './memory';
import { seedAssistant } from './seed';
import { tipRoutes } from './tips';
import { workflowRoutes } from './workflows';

export const ai: Feature = {
  collections: {
    aiConversations: 'any',
    aiMessages: 'any',
    aiRecommendations: 'any',
    aiMemoryFacts: 'any',
    aiWorkflows: 'any',
  },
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
    recommendation: { of: 'aiRecommendations', organization: ({ organization }) => organization },
    fact: { of: 'aiMemoryFacts', organization: ({ organization }) => organization },
    workflow: { of: 'aiWorkflows', store: ({ store }) => store },
  },
  routes: [...chatRoutes, ...helpRoutes, ...tipRoutes, ...workflowRoutes, ...memoryRoutes],
  seed: seedAssistant,
};
