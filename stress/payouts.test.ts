import { playPayday } from './payouts';
import { playDays } from './play-days';

test(
  'whatever the line does, a payout that was confirmed once is made once at most',
  () => playDays(playPayday),
  3_600_000,
);
