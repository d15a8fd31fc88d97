/*
 * Tests what the product form offers after the system has refused the camera, once and then for
 * good.
 */
import { expect, test } from '@playwright/test';
import { startPhone } from './phone';

async function openForm(answers: object) {
  const phone = await startPhone({ prepare: ({ ExponentImagePicker }) => Object.assign(ExponentImagePicker, answers) });
  await phone.open('/org/manager/product/form');
  return phone;
}

test("after a final refusal of the camera, a button opens the system's settings", async () => {
  // The answer reads this variable at each request, so changing it below makes the next refusal
  // final.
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
