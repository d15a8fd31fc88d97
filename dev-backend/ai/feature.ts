import type { Feature } from '../core/feature';
import { chatRoutes } from './chat';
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
    recommendation: { of: 'aiRecommendations', organization: ({ organization }) => organization },
    fact: { of: 'aiMemoryFacts', organization: ({ organization }) => organization },
    workflow: { of: 'aiWorkflows', store: ({ store }) => store },
  },
  routes: [...chatRoutes, ...tipRoutes, ...workflowRoutes, ...memoryRoutes],
  seed: seedAssistant,
};
