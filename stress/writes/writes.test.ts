import { conditions, play } from './play';
import { writes } from './writes';

// The phone that the tests play has no place for picked files, and no tools to make them smaller.
URL.createObjectURL = () => 'blob:picture';
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => undefined));

const isWhole = process.env.STRESS !== undefined;

describe.each(writes.map((write, index) => ({ ...write, index })))('$name', ({ index, ...write }) => {
  // `npm test` plays a few only, each under another condition.
  const played = Object.keys(conditions).filter((_, number) => isWhole || number === index);
  if (played.length) test.each(played)('%s', (condition) => play(write, condition));
});
