import { useRef } from 'react';
import { plainText } from '@/core/formats/reads-alike';
import type { Ask } from '@/old/ask-here';
import { isUndone } from '@/old/errors';
import { declined } from '@/old/report-failure';

/**
 * Two people may enter the same goods, by hand or from a supplier's catalogue. Each would have a stock of its own, and what
 * came once be there twice: whoever is the second is asked.
 */
export async function requireNew(ask: Ask, wanted: string[], there: string[]) {
  const known = new Set(there.map(plainText));
  const twins = [...new Set(wanted)].filter((name) => known.has(plainText(name)));
  if (!twins.length) return;
  const isNew = await ask({
    title: 'In the store already',
    message: `${twins.join(', ')}\n\nThe same goods under two entries are counted twice. Go on only if this is something else, or if you archive the other one.`,
    confirmLabel: 'Go on',
  });
  if (!isNew) throw declined();
}

/** The same for a form that may have to send them again. */
export function useNewGoods() {
  /** What the store had before: of what has come since a lost answer, its user is asked anyway. */
  const titles = useRef<string[]>(undefined);
  /** Once they are there. */
  const forget = () => {
    titles.current = undefined;
  };
  return {
    forget,
    async readAll<Listed extends { title: string }>(read: Promise<{ results: Listed[] }>) {
      const { results } = await read;
      titles.current = titles.current ?? results.map(({ title }) => title);
      return results;
    },
    send: <Made>(ask: Ask, wanted: string[], send: () => Promise<Made>) =>
      requireNew(ask, wanted, titles.current ?? [])
        .then(send)
        .catch((error) => {
          if (isUndone(error, false)) forget();
          throw error;
        }),
  };
}
