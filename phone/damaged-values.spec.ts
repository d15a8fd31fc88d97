import { expect, test } from '@playwright/test';
import { startPhone } from './phone';

type Start = NonNullable<Parameters<typeof startPhone>[0]>;
type Kept = Required<Pick<Start, 'storage' | 'secrets'>>;

/** Keys that only some phones store, in addition to those of every start. */
const MORE = [
  'app.theme.preferences',
  'app.display.preferences',
  'app.carts.offline.v1',
  'app.requests.open-bookings.v1',
  'auth.lock.locked',
  'auth.signOutOwed',
  'auth.biometric.preferences',
  'auth.passcode.state',
  'owedFarewells',
  'notificationPushSetup',
  'currentRoute',
  'referral.pendingCode',
  'activeOrgId',
];
const allAs =
  (text: string) =>
  ({ storage, secrets }: Kept): Start => ({
    secrets,
    storage: Object.fromEntries([...Object.keys(storage), ...MORE].map((key) => [key, text])),
  });

const DAMAGES: Record<string, (kept: Kept) => Start> = {
  'texts that broke off': allAs('{"id":10'),
  'nothing under its keys': allAs('null'),
  'numbers for records': allAs('7'),
  'lists for records': allAs('[null]'),
  'records without their fields': allAs('{"id":null}'),
  'secrets that went with the phone’s keys': ({ storage }) => ({ storage }),
  'secrets that the phone’s keys no longer open': ({ storage, secrets }) => ({
    storage,
    secrets,
    prepare({ ExpoSecureStore }) {
      const old = { ...secrets };
      const getValueWithKeyAsync = async (key: string) => {
        if (/^session/.test(key) && secrets[key] === old[key]) throw new Error('The secret could not be decrypted.');
        return secrets[key] ?? null;
      };
      Object.assign(ExpoSecureStore, { getValueWithKeyAsync });
    },
  }),
  'a full disk': ({ storage, secrets }) => ({ storage: Object.freeze(storage), secrets }),
  'a disk that was full from the first start on': () => ({ storage: Object.freeze({}) }),
};

for (const [damage, change] of Object.entries(DAMAGES))
  test(`the app starts with ${damage}`, async () => {
    const { backend, storage, secrets } = await startPhone();
    const phone = await startPhone({ backend, ...change({ storage: { ...storage }, secrets: { ...secrets } }) });
    expect(phone.texts()).toContain('Store Preview');
  });
