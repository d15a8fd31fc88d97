import { playDay } from './run';

const [runs = 5, seed = 1] = (process.env.STRESS ?? '').split(' ').filter(Boolean).map(Number);

test('whatever the line does, the books say what people were told', async () => {
  const started = Date.now();
  let attempts = 0;
  for (let day = seed; day < seed + runs; day++) {
    const outcome = await playDay(day);
    attempts += outcome.attempts;
    if (outcome.mistakes.length) {
      const diaries = outcome.diaries.map((diary, index) => `Phone ${index + 1}\n${diary.slice(-40).join('\n')}`);
      throw new Error(
        `Again with: npm run stress -- --runs 1 --seed ${day}\n${[...outcome.mistakes, ...diaries].join('\n')}`,
      );
    }
  }
  console.log(`${attempts} attempts in ${(Date.now() - started) / 1000} s`);
}, 3_600_000);
