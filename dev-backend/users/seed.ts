/*
 * Creates the demo people that other seeds and the tests refer to by short names. Each entry of
 * the table becomes a user through createUser, which adds a referral profile as well. Those marked
 * for an account are also registered with the sign-in service under the same email, so the two
 * sides match.
 */
import type { SignupIntent } from '@/records/user';
import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import type { SignInService } from '../sign-in-service/service';
import { createUser } from './accounts';
import type { UserRow } from './rows';

const demoPassword = 'Demo-Pass-1';

/**
 * First and last name, days since joining, the reason to join, and "account" if a developer can sign in as this user.
 */
const people = {
  owner: ['Adaeze', 'Okafor', 420, 'owner', 'account'],
  partner: ['Tunde', 'Bello', 390, null, 'account'],
  manager: ['Ngozi', 'Eze', 300, 'join', 'account'],
  cashier: ['Samuel', 'Adeyemi', 210, 'join', 'account'],
  newcomer: ['Zainab', 'Musa', 1, null, 'account'],
  invited: ['Chidi', 'Nwosu', 2, 'join', 'account'],
  affiliate: ['Halima', 'Sani', 260, 'affiliate', 'account'],
  storekeeper: ['Bisi', 'Ogunleye', 180, 'join', ''],
  suspended: ['Emeka', 'Obi', 150, 'join', 'account'],
  former: ['Kemi', 'Lawal', 330, 'join', ''],
  wholesaler: ['Kwame', 'Mensah', 400, 'owner', ''],
  baker: ['Amara', 'Udo', 160, 'owner', ''],
  pharmacist: ['Ibrahim', 'Yusuf', 120, 'owner', ''],
  scout: ['Grace', 'Danjuma', 140, 'affiliate', ''],
  runner: ['Femi', 'Alabi', 90, 'affiliate', ''],
  recruiter: ['Ruth', 'Akpan', 400, 'affiliate', ''],
  copartner: ['Yemi', 'Coker', 350, null, 'account'],
  supplier: ['Chinedu', 'Okeke', 380, 'owner', 'account'],
  investor: ['Ifeanyi', 'Obiora', 240, null, ''],
} as const;

/**
 * Keys come from the table itself, so a new entry there is at once known to the seeds that take
 * these people.
 */
export type People = Record<keyof typeof people, UserRow>;

/**
 * Position in the table feeds into phone and street numbers, so an entry put in the middle changes
 * them for everybody after it. Dates are counted back from the given time.
 */
export function seedUsers(data: Data, signInService: SignInService, now: number): People {
  const rows = Object.entries(people).map(([name, [first, last, days, intent, account]], index) => {
    // The tests find a person by this same pattern, so both have to change together.
    const email = `${name}@acme.example`;
    // An empty string in the last place skips this step, and the person then exists just as a row
    // for others to refer to.
    if (account) signInService.seedUser({ email, password: demoPassword, firstName: first, lastName: last });
    // Those who joined at most 100 days ago have neither photo nor address, which gives examples
    // of incomplete profiles. The phone suffix grows by 3371 per entry: 200117, then 203488, and
    // it stays at six digits to the end of the table.
    const user = createUser(data, {
      email,
      first_name: first,
      last_name: last,
      phone: name === 'newcomer' ? '' : `+2348031${String(200_117 + index * 3_371)}`,
      photo: days > 100 ? `photos/${name}.png` : null,
      date_joined: new Date(now - days * dayMs).toISOString(),
      address: days > 100 ? { country: 'NG', state: 'LA', city: 'ikeja', street: `${12 + index} Allen Avenue` } : {},
      onboarding_intent: intent as SignupIntent | null,
    });
    return [name, user];
  });
  // The type of fromEntries doesn’t check the keys, so the promised shape rests on each name being
  // passed through unchanged.
  return Object.fromEntries(rows);
}
