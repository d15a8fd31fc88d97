import type { SupportRequestDraft, SupportRequestStatus } from '@/records/support';
import { hourMs } from '../core/days';
import type { Seeding } from '../core/feature';

type Given = Pick<SupportRequestDraft, 'category' | 'priority' | 'subject' | 'message'> & {
  hoursAgo: number;
  status: SupportRequestStatus;
  is_unread?: true;
  /** The support team and the owner write in turns, the team first. */
  replies: string[];
};

const given: Given[] = [
  {
    hoursAgo: 900,
    status: 'closed',
    category: 'feature',
    priority: 'low',
    subject: 'Receipts in Yoruba',
    message: 'Many of our older customers would like their receipts in Yoruba.',
    replies: ['Thank you, that is a good idea. We have put it on our list and will tell you once it is there.'],
  },
  {
    hoursAgo: 260,
    status: 'resolved',
    category: 'technical',
    priority: 'high',
    subject: 'The receipt printer prints only half of the width',
    message: 'Since we have the new roll, each receipt ends in the middle of the line.',
    replies: [
      'Is the new roll 58 mm wide? Then choose that size in the receipt template.',
      'That was it. Thank you!',
      'You are welcome. Good business today!',
    ],
  },
  {
    hoursAgo: 20,
    status: 'in_progress',
    category: 'billing',
    priority: 'normal',
    subject: 'Invoice for the accountant',
    message: 'Our accountant needs the invoices of the last three months with our tax number on them.',
    is_unread: true,
    replies: ['Of course. Which tax number shall we put there?'],
  },
];

/** The owner's requests. */
export function seedSupport({ data, people: { owner }, places: { main }, now }: Seeding): void {
  for (const { hoursAgo, replies, is_unread = false, ...request } of given) {
    const at = (hoursLater: number) => new Date(now - (hoursAgo - hoursLater) * hourMs).toISOString();
    const { id } = data.supportRequests.insert({
      ...request,
      user: owner.id,
      contact_email: owner.email,
      organization_id: main.id,
      created_at: at(0),
      answer_at: null,
      is_unread,
    });
    for (const [index, message] of replies.entries()) {
      const user = index % 2 ? owner.id : null;
      data.supportComments.insert({ request: id, message, user, created_at: at(index + 1) });
    }
  }
}
