import { keyValueStore } from '@/device/key-value-store';
import { getOnboardingStorageKey, loadDraft } from './draft-storage';
import { draftAtIntent, mergePatch, type OnboardingDraft, startOverDraft } from './onboarding-draft';
import { createOnboardingStore } from './onboarding-store';

const KEY = getOnboardingStorageKey(7);
const keep = (value: unknown) => keyValueStore.set(KEY, typeof value === 'string' ? value : JSON.stringify(value));
const kept = async () => JSON.parse((await keyValueStore.get(KEY)) ?? 'null');

beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  await keyValueStore.remove(KEY);
});

test.each([
  [
    { signupIntent: 'employee', currentStep: 'employee-review', employee: { a: 1 } },
    { signupIntent: 'join', currentStep: 'invitation-review', membership: { a: 1 } },
  ],
  [
    { signupIntent: 'owner', currentStep: 'done', owner: { store: {} } },
    { signupIntent: 'owner', owner: { store: {} } },
  ],
  [
    { signupIntent: 'owner', currentStep: 'org-slug' },
    { signupIntent: 'owner', currentStep: 'org-slug' },
  ],
  [{ currentStep: 'guest' }, { currentStep: 'guest' }],
  ['{broken', null],
  ['null', null],
])('the stored draft %j is read as %j', async (stored, expected) => {
  await keep(stored);
  expect(await loadDraft(KEY)).toEqual(expected);
});

test('starting over clears the answers of one set-up and keeps the others', () => {
  const draft: OnboardingDraft = {
    signupIntent: 'owner',
    currentStep: 'org-slug',
    owner: { store: { name: 'Corner' } },
    affiliate: { referrer_code: 'ABC' },
  };
  expect(startOverDraft(draft)).toEqual({
    signupIntent: 'owner',
    currentStep: 'owner',
    affiliate: { referrer_code: 'ABC' },
  });
  expect(startOverDraft(draftAtIntent(draft, 'join'))).toMatchObject({ owner: draft.owner, currentStep: 'membership' });
});

test('a patch changes only the fields that it has', () => {
  const base = { store: { address: { city: 'ikeja', street: '1 Main' }, categories: ['a', 'b'], type: 'retail' } };
  const patch = { store: { address: { city: 'yaba' }, categories: ['c'], type: null } };
  expect(mergePatch(base, patch)).toEqual({
    store: { address: { city: 'yaba', street: '1 Main' }, categories: ['c'], type: null },
  });
  expect(base.store.categories).toEqual(['a', 'b']);
  const logo = { uri: 'blob:logo', file: new Blob() };
  expect(mergePatch<{ logo?: object }>({}, { logo }).logo).toBe(logo);
});

test('an answer that comes before the stored draft is loaded adds to it', async () => {
  await keep({ signupIntent: 'owner', currentStep: 'org-logo', owner: { organization: { name: 'Acme' } } });
  const { actions, store } = createOnboardingStore(7);
  actions.updateOwner({ organization: { slug: 'acme' } });
  actions.setStep('invitations');
  await loadDraft(KEY);
  await Promise.resolve();
  expect(store.getState().state).toEqual({
    signupIntent: 'owner',
    currentStep: 'org-logo',
    owner: { organization: { name: 'Acme', slug: 'acme' } },
  });
  await loadDraft(KEY);
  expect(await kept()).toEqual(store.getState().state);
});

test('a draft that was reset does not come back', async () => {
  const first = createOnboardingStore(7);
  await first.hydrate();
  first.actions.setIntent('owner');
  first.actions.reset();
  const next = createOnboardingStore(7);
  await next.hydrate();
  expect(next.store.getState()).toEqual({ state: {}, isReady: true });
  expect(await kept()).toBeNull();
});
