/*
 * Hands playDay to playDays as one test that may take an hour.
 */
import { playDays } from './play-days';
import { playDay } from './trade';

test('whatever the line does, the books say what people were told', () => playDays(playDay), 3_600_000);
