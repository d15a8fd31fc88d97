import { openPage } from '@/testing/open-page';
import { PinModal, type PinModalMode } from './pin-modal';

/** The digits typed at each step, and the error after the last one. */
type Entry = [field: string, digits: string, says?: string];

test.each<[PinModalMode, Entry[], given: unknown[]]>([
  [
    'enter',
    [
      ['Enter PIN', '12a3', 'Enter a 4-digit PIN'],
      ['Enter PIN', '12345'],
    ],
    ['1234', undefined],
  ],
  [
    'create',
    [
      ['New PIN', '1234'],
      ['Confirm PIN', '1235', 'PINs do not match'],
      ['Confirm PIN', '1234'],
    ],
    ['1234', undefined],
  ],
  [
    'change',
    [
      ['Current PIN', '9876'],
      ['New PIN', '1234'],
      ['Confirm PIN', '9876', 'PINs do not match'],
      ['Confirm PIN', '1234'],
    ],
    ['1234', '9876'],
  ],
])('the steps of the PIN pad in mode "%s"', async (mode, entries, given) => {
  const onSubmit = jest.fn();
  const { type, press, see } = await openPage(() => (
    <PinModal visible title="Confirm" mode={mode} onCancel={() => undefined} onSubmit={onSubmit} />
  ));
  for (const [field, digits, says] of entries) {
    await type(new RegExp(`^${field}, `), digits);
    await press(/^(Next|Confirm)$/);
    if (says) await see(says);
  }
  expect(onSubmit.mock.calls).toEqual([given]);
});
