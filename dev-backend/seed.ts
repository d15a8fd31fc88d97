import type { Data } from './core/data';
import { dayMs } from './core/days';
import type { Feature, Seeding } from './core/feature';
import { seedOrganizations } from './organizations/seed';
import type { SignInService } from './sign-in-service/service';
import { seedUsers } from './users/seed';

/** One business with two stores and some months behind it, a second one, and the people around them. */
export function seedDemo(
  features: Feature[],
  data: Data,
  signInService: SignInService,
  now: number,
  size: Pick<Seeding, 'variants' | 'sales' | 'suppliers'>,
): void {
  const people = seedUsers(data, signInService, now);
  const daysAgo = (days: number) => new Date(now - days * dayMs).toISOString();
  const places = seedOrganizations(data, people, daysAgo);
  for (const { seed } of features) seed?.({ data, people, places, now, daysAgo, ...size });
}
