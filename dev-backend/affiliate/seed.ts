import type { Seeding } from '../core/feature';
import { roundMoney } from '../core/money';
import { createOrganization } from '../organizations/create';
import { newStore } from '../stores/records';
import type { UserRow } from '../users/rows';
import { addToWallet, holdDays, payCommission } from './books';
import { profileOf } from './records';

export function seedAffiliates({ data, people, places, daysAgo }: Seeding): void {
  function activate(user: UserRow, sponsor: UserRow | null, days: number) {
    return Object.assign(profileOf(data, user.id), {
      activated_at: daysAgo(days),
      sponsor: sponsor ? profileOf(data, sponsor.id).id : null,
      source: sponsor ? 'referral_link' : 'organic',
    });
  }
  activate(people.recruiter, null, 399);
  const affiliate = activate(people.affiliate, people.recruiter, 259);
  const scout = activate(people.scout, people.affiliate, 139);
  activate(people.runner, people.scout, 89);

  function business(owner: UserRow, name: string, slug: string, type: string, referrer: number, days: number) {
    const organization = createOrganization(data, owner.id, {
      name,
      slug,
      logo: null,
      email: owner.email,
      phone: owner.phone,
      brand_color: 'Teal',
      country: 'NG',
      state: 'LA',
      city: 'surulere',
      currency: 'NGN',
      timezone: 'Africa/Lagos',
      referrer,
      referral_source: 'referral_code',
      created_at: daysAgo(days),
    });
    data.stores.insert({ ...newStore(organization), name: 'Surulere', type });
    return organization;
  }
  const bakery = business(people.baker, 'Amara Bakes', 'amara-bakes', 'restaurant', affiliate.id, 158);
  const pharmacy = business(people.pharmacist, 'Yusuf Pharmacy', 'yusuf-pharmacy', 'pharmacy', scout.id, 118);
  places.wholesale.referrer = affiliate.id;

  data.subscriptions.insert({ organization: bakery.id, plan: 'Growth', last_upgrade_at: daysAgo(20) });
  data.subscriptions.insert({ organization: pharmacy.id, plan: 'Growth', last_upgrade_at: daysAgo(32) });
  data.subscriptions.insert({ organization: places.wholesale.id, plan: 'Business', last_upgrade_at: null });

  /** The direct referrer earns a share of one month, the referrer above a tenth of that. */
  function commission(organization: number, plan_name: string, basis: number, level: number, days: number) {
    const direct = roundMoney(basis * 0.4);
    const row = data.commissions.insert({
      profile: affiliate.id,
      organization,
      plan_name,
      monthly_basis: basis,
      amount: level === 0 ? direct : roundMoney(direct * 0.1),
      level,
      event_type: days < 100 ? 'plan_upgrade' : 'first_subscription',
      status: 'pending',
      created_at: daysAgo(days),
      paid_at: null,
      wallet_transaction_id: null,
      wallet_reference: `COM-${organization}-${days}`,
    });
    addToWallet(data, row);
    if (days > holdDays) payCommission(data, row, daysAgo(days - holdDays));
  }
  commission(bakery.id, 'Starter', 6_000, 0, 150);
  commission(places.wholesale.id, 'Business', 60_000, 0, 130);
  commission(pharmacy.id, 'Starter', 6_000, 1, 110);
  commission(pharmacy.id, 'Growth', 15_000, 1, 32);
  commission(bakery.id, 'Growth', 15_000, 0, 20);
}
