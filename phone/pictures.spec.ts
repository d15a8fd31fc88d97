import { expect, test } from '@playwright/test';
import { startPhone } from './phone';

async function openForm(answers: object) {
  const phone = await startPhone({ prepare: ({ ExponentImagePicker }) => Object.assign(ExponentImagePicker, answers) });
  await phone.open('/org/manager/product/form');
  return phone;
}

test('who has refused the camera for ever is led to the system’s settings', async () => {
  let canAskAgain = true;
  const phone = await openForm({ requestCameraPermissionsAsync: async () => ({ granted: false, canAskAgain }) });
  await phone.press('Camera');
  expect(phone.texts()).not.toContain('Open settings');
  await phone.press('OK');
  canAskAgain = false;
  await phone.press('Camera');
  expect(phone.texts()).toEqual(expect.arrayContaining(['Permission required', 'Open settings']));
  expect(phone.deeds()).toEqual([]);
});

test('a picture over which the phone closed the app can still be used, once', async () => {
  const lost = { uri: 'file:///cache/ImagePicker/lost.jpeg', width: 800, height: 600, mimeType: 'image/jpeg' };
  const held = [{ canceled: false, assets: [lost] }];
  const phone = await openForm({ getPendingResultAsync: async () => held.pop() ?? null });
  // The field's name, and once more in its empty frame.
  const named = () => phone.texts().filter((text) => text === 'Product image').length;
  expect(named()).toBe(2);
  await phone.press('Camera', 'Use it');
  expect(phone.deeds()).toEqual([]);
  expect(named()).toBe(1);
  await phone.press('Camera');
  expect(phone.deeds()).toEqual(['take a picture']);
});
