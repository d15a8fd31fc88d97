import type { Feature, Seeding } from '../core/feature';
import { codeOf, memberSide } from './member-side';
import { organizationSide } from './organization-side';

/** The main business looks for somebody, and two people have written to it. */
function seedHiring({ data, people, places: { main, mainStore, annex } }: Seeding): void {
  const job = { organization: main.id, role_name: 'employee', salary_text: '₦90,000 a month', responsibilities: [] };
  const description = 'Six days a week, with a day off of your choice.';
  const open = { ...job, store: annex.id, title: 'Shop assistant', description, status: 'published' } as const;
  const { id } = data.jobs.insert(open);
  data.jobs.insert({ ...job, store: mainStore.id, title: 'Evening cashier', description: '', status: 'draft' });
  const cover_message = 'I have sold fabrics for four years.';
  const from = { organization: main.id, status: 'pending' } as const;
  data.jobApplications.insert({ ...from, job: id, user: people.runner.id, cover_message });
  data.joinRequests.insert({ ...from, user: people.scout.id, code: codeOf(main), message: 'Ngozi told me of you.' });
}

const organization = (row: { organization: number }) => row.organization;
const user = (row: { user: number }) => row.user;

export const hiring: Feature = {
  collections: { jobs: 'any', jobApplications: 'any', jobOffers: 'any', joinRequests: 'any' },
  ids: {
    job: { of: 'jobs', organization },
    application: { of: 'jobApplications', organization },
    offer: { of: 'jobOffers', user },
    joinRequest: { of: 'joinRequests', organization },
    ownRequest: { of: 'joinRequests', user },
  },
  seed: seedHiring,
  routes: [...memberSide, ...organizationSide],
};
