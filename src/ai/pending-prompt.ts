import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import type { AIRecommendation } from '@/records/assistant';
import type { FocusCard, InsightScope } from '@/records/insights';

// A question that another page hands to the assistant. In memory only, so that no link from outside can ask one.

let pendingPrompt: string | null = null;

export function setPendingAiPrompt(prompt: string): void {
  pendingPrompt = prompt.trim() || null;
}

export const peekPendingAiPrompt = () => pendingPrompt;

export function consumePendingAiPrompt(): string | null {
  const prompt = pendingPrompt;
  pendingPrompt = null;
  return prompt;
}

type About = {
  /** The code of the item that the question is about. */
  focus?: string;
  scope?: InsightScope;
};

/** Opens the assistant, which asks the question at once. Without a question it only opens. */
export function openAiChatWithPrompt(prompt: string | null | undefined, { focus = '', scope = 'store' }: About = {}) {
  const question = (prompt ?? '').trim();
  if (!question) return goTo(APP_ROUTES.orgManagerAi);
  setPendingAiPrompt(question);
  goTo(routeHref(APP_ROUTES.orgManagerAi, { focus, scope, ts: Date.now() }));
}

type Subject = { title: string; detail: string; domain?: string; severity?: string; code?: string };

function questionAbout(question: string, { title, detail, domain, severity, code }: Subject): string {
  const extras = [
    ['Domain', domain],
    ['Severity', severity],
    ['Code', code],
  ].flatMap(([name, value]) => (value ? [`${name}: ${value}`] : []));
  return [question, `Title: ${title}`, `Detail: ${detail}`, ...extras].join('\n');
}

export const buildFocusCardPrompt = (card: FocusCard) =>
  questionAbout('Explain this focus item using my organization data and tell me what to do next.', card);

export const buildRecommendationPrompt = ({ body, ...rest }: AIRecommendation) =>
  questionAbout('Explain this AI insight and what I should do next in Kelvaro.', { ...rest, detail: body });
