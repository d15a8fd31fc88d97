import { playDays } from './play-days';
import { playDay } from './run';

test('whatever the line does, the books say what people were told', () => playDays(playDay), 3_600_000);
