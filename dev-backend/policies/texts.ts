import type { PolicySlug } from '@/records/policy';

/** Written in the part of Markdown that the app reads. */
export const POLICIES: Record<PolicySlug, { title: string; content: string }> = {
  terms: {
    title: 'Terms of Service',
    content: `# Terms of Service

You keep your shop’s records true, and Kelvaro keeps them for you.

## Your account

Each person who works with Kelvaro has **an account of their own**.
If you lend yours to others, you answer for what they do with it.

- The owner decides who works in the business, and what each may do.
- If you leave a business, you keep your account, but no longer see the business’s records.

## Your records

What you enter belongs to you. You can take a copy with you at any time, under “Data & Storage” in the settings.

### What we don’t take on

Kelvaro counts what you enter. It replaces neither a stock count nor your accountant.

## Payouts

A payout to a new bank account is **checked by a person first**. That takes up to one working day.

## The end

You may leave whenever you like. If we have to close an account, we say why, and give you **30 days** to take your records with you.`,
  },
  privacy: {
    title: 'Privacy Policy',
    content: `# Privacy Policy

What you enter belongs to you. Kelvaro uses it to run your shop, and for nothing else.

## What we keep

- **About you:** your name, your e-mail address and your phone number.
- **About your business:** products, stock, sales, expenses and the people who work there.
- **About your customers:** what you write down about them, and nothing that you don’t.

## Who sees it

The people of your business see what their role allows. Our support team looks into your records only to answer a request of yours.

We never sell your records.

## Your phone

The app asks for the camera to scan codes, and for your position when you clock in. It asks for **neither at any other time**.

## Your rights

Write to support, and we tell you what we know about you, correct it, or delete it.`,
  },
};
