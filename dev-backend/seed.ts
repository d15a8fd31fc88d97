import { seedAffiliates } from './affiliate/seed';
import type { Data } from './core/data';
import { seedExpenses } from './expenses/seed';
import { seedNotifications } from './notifications/seed';
import { seedOrganizations } from './organizations/seed';
import { seedProducts } from './products/seed';
import { seedSales } from './sales/seed';
import type { SignInService } from './sign-in-service/service';
import { seedUsers } from './users/seed';

export interface Seeding {
  data: Data;
  signInService: Pick<SignInService, 'seedUser'>;
  now: number;
}

export type Seed = (seeding: Seeding) => void;

/** One business with two stores and some months behind it, a second one, and the people around them. */
export const seedDemo: Seed = ({ data, signInService, now }) => {
  const people = seedUsers(data, signInService, now);
  const places = seedOrganizations(data, people, now);
  seedProducts(data, places, now);
  seedSales(data, people, places, now);
  seedExpenses(data, people, places, now);
  seedAffiliates(data, people, places, now);
  seedNotifications(data, people, places, now);
};
