/*
 * Covers what an owner sends to support and to the assistant; each entry tells play how to reach
 * the button and how to count the outcome. Where a record is named it has no correction, so the
 * story of a colleague who corrects it is left out, and conditionsOf gives twelve conditions. The
 * others are marked as changes and get nine. What a page needs beforehand is looked up in the
 * backend's data or put there by prepare.
 */
import { AIChatPage } from '@/ai/chat/ai-chat-page';
import { AIMemoryPage } from '@/ai/memory/ai-memory-page';
import { AIRecommendationsPage } from '@/ai/tips/ai-recommendations-page';
import { SupportRequestDetailRoute } from '@/support/request-page';
import { SupportPage } from '@/support/support-page';
import type { Write } from './play';

export const help: Write[] = [
  {
    name: 'a support request',
    as: 'owner',
    page: SupportPage,
    enter: async ({ type }) => {
      await type('Subject', 'No receipt');
      await type('Message', 'The printer stays silent.');
    },
    press: ['Submit request'],
    call: /^POST .*\/requests\/$/,
    done: ({ supportRequests }) => supportRequests.filter(({ subject }) => subject === 'No receipt').length,
    record: { in: 'supportRequests', other: { Subject: 'No paper' } },
  },
  {
    name: 'a reply to support',
    as: 'owner',
    page: SupportRequestDetailRoute,
    // Takes the last request in the collection; with none there, the id is undefined.
    params: ({ supportRequests }) => ({ requestId: supportRequests.all().at(-1)?.id }),
    enter: ({ type }) => type('Message', 'It has no paper.'),
    press: ['Send reply'],
    call: /^POST .*\/comments\/$/,
    done: ({ supportComments }) => supportComments.all().length,
    record: { in: 'supportComments', other: { Message: 'Now it has.' } },
  },
  {
    name: 'a question to the assistant',
    as: 'owner',
    page: AIChatPage,
    // After a failure without a restart, tryAgain looks for "Ask again" in place of "Send". If the
    // question was stored and "Ask again" is not on the page, it stops there and enters nothing
    // anew.
    enter: ({ type }) => type('Ask Kelvaro AI', 'What should I restock?'),
    press: ['Send'],
    again: ['Ask again'],
    call: /^POST .*\/chat\/$/,
    // Matches the text of the question, so an answer in other words adds nothing.
    done: ({ aiMessages }) => aiMessages.filter(({ content }) => content === 'What should I restock?').length,
    isChange: true,
  },
  {
    name: 'something for the assistant to remember',
    as: 'owner',
    page: AIMemoryPage,
    enter: ({ type }) => type('New preference or fact', 'We sell no shoes on credit.'),
    press: ['Save fact'],
    call: /^POST .*\/facts\/$/,
    done: ({ aiMemoryFacts }) => aiMemoryFacts.all().length,
    record: {
      in: 'aiMemoryFacts',
      other: { 'New preference or fact': 'We sell no hats.' },
    },
  },
  {
    name: 'something that the assistant need not remember',
    as: 'owner',
    page: AIMemoryPage,
    // Runs before the first count. The fact starts active, so it adds nothing to that count, and
    // the button's name repeats its statement down to the full stop.
    prepare: ({ aiMemoryFacts }) => {
      const taught = { statement: 'We sell no shoes.', category: 'preference', source: 'user', active: true };
      aiMemoryFacts.insert({ ...taught, organization: 11 });
    },
    press: ['Deactivate We sell no shoes.'],
    call: /^PATCH .*\/facts\/\d+\/$/,
    done: ({ aiMemoryFacts }) => aiMemoryFacts.filter(({ active }) => !active).length,
    isChange: true,
  },
  {
    name: 'an order that nobody wants',
    as: 'owner',
    page: AIRecommendationsPage,
    press: ['Reject Restock order'],
    call: /^POST .*\/reject\/$/,
    done: ({ aiWorkflows }) => aiWorkflows.filter(({ status }) => status === 'rejected').length,
    isChange: true,
  },
  {
    name: 'an order that the assistant has drafted',
    as: 'owner',
    page: AIRecommendationsPage,
    enter: ({ type }) => type('Supplier organization ID', '13'),
    press: ['Accept Restock order'],
    call: /^POST .*\/accept\/$/,
    // Counts the orders that come of it and not the status of the draft, so two orders from
    // accepting twice would show as 2.
    done: ({ purchaseOrders }) => purchaseOrders.all().length,
    isChange: true,
  },
];
