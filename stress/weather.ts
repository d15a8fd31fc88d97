import type { Random } from '../dev-backend/core/random';
import { wait } from './clock';
import type { Phone } from './phone';

/** Now and then a phone has no line for a while, or its session ends. */
export async function playWeather(phone: Phone, random: Random, isOver: () => boolean) {
  while (!isOver()) {
    await wait(random.between(5000, 120_000));
    if (isOver()) return;
    if (random.chance(0.3)) {
      phone.endSession();
      continue;
    }
    phone.setOnline(false);
    await wait(random.between(500, 20_000));
    phone.setOnline(true);
  }
}
