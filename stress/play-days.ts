const [runs = 5, seed = 1] = (process.env.STRESS ?? '').split(' ').filter(Boolean).map(Number);

/** Enough to see whether they have one cause. */
const MOST_FAILURES = 5;

export interface Outcome {
  mistakes: string[];
  attempts: number;
  /** What somebody else has changed just before a press, or while it was carried out. */
  changes: number;
  /** So often that was after the phone's last look: only the backend could have refused it. */
  late: number;
  diaries: string[][];
}

/** As many days as were asked for, each with a seed of its own. */
export async function playDays(playDay: (seed: number) => Promise<Outcome>) {
  // On such a line a lot fails that the app gets over by itself.
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  const started = Date.now();
  const failures: string[] = [];
  let attempts = 0;
  let changes = 0;
  let late = 0;
  for (let day = seed; day < seed + runs && failures.length < MOST_FAILURES; day++) {
    const outcome = await playDay(day);
    attempts += outcome.attempts;
    changes += outcome.changes;
    late += outcome.late;
    if (!outcome.mistakes.length) continue;
    const diaries = outcome.diaries.map((diary, index) => `Phone ${index + 1}\n${diary.slice(-40).join('\n')}`);
    failures.push(
      `Again with: npm run stress -- --runs 1 --seed ${day}\n${[...outcome.mistakes, ...diaries].join('\n')}`,
    );
  }
  const seconds = (Date.now() - started) / 1000;
  console.log(
    `${attempts} attempts in ${seconds} s, ${changes} changes by others, ${late} of them after the last look`,
  );
  if (failures.length) throw new Error(failures.join('\n\n'));
}
