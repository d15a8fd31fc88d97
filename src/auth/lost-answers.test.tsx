import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp } from '@/testing/open-page';

const EMAIL = 'ngozi@shop.example';
const PASSWORD = 'Second-Pass-2';
const OUT_OF_REACH = /couldn't reach the server/;

/** Opens a page whose first call to `path` is done by the backend, but gets no answer. */
async function openWithLostAnswer(path: RegExp, page: string) {
  const backend = createBackend();
  let isLost = false;
  const fetch = async (...call: Parameters<typeof backend.fetch>) => {
    const reply = await backend.fetch(...call);
    if (isLost || !path.test(String(call[0]))) return reply;
    isLost = true;
    throw new TypeError('Network request failed');
  };
  const app = await openApp(page, { backend: { ...backend, fetch } });
  const code = () => backend.mailbox.at(-1)?.code ?? '';

  /** Presses a second time if the first press ended in an error message. */
  async function pressUntil(label: string, isOn: () => boolean) {
    await app.press(label);
    await waitFor(() => expect(isOn() || screen.queryAllByText(OUT_OF_REACH).length > 0).toBe(true));
    if (isOn()) return;
    if (screen.queryByText('Retry')) await app.press('Cancel');
    await app.press(label);
    await waitFor(() => expect(isOn()).toBe(true));
  }
  return { ...app, code, pressUntil };
}

const shows = (text: string) => () => screen.queryByText(text) !== null;

test.each([
  ['the new account', /sign-ups$/, 'onboarding'],
  ['the code that was sent', /mail$/, 'onboarding'],
  ['the proof of the address', /code$/, 'sign-in'],
  ['the new session', /sessions\/[^/]+$/, 'onboarding'],
  ['its token', /token$/, 'onboarding'],
  ['the sign-in at the backend', /auth\/login$/, 'onboarding'],
])('a sign-up goes on after a lost answer about %s', async (_, path, end) => {
  const app = await openWithLostAnswer(path, '/sign-up');
  await app.type('Enter your email', EMAIL);
  await app.type('Enter your password', PASSWORD);
  await fireEvent.press(await screen.findByRole('checkbox'));
  await app.pressUntil('Sign Up', shows('Check Your Email'));
  await app.type('Enter 6-digit code', app.code());
  await app.pressUntil('Verify Email', () => app.path() === `/${end}`);
  if (end === 'onboarding') return;
  await app.see('Your email is verified. Sign in to continue.');
  await app.type('Enter your email', EMAIL);
  await app.type('Enter your password', PASSWORD);
  await app.press('Sign In');
  await waitFor(() => expect(app.path()).toBe('/onboarding'));
});

test.each([
  ['the code that was sent', /resets$/, 'Password updated.'],
  ['its proof', /code$/, 'Password updated.'],
  ['the change', /password$/, 'No answer came, so this may or may not have been saved. Check before you try again.'],
  ['the new session', /sessions\/[^/]+$/, 'Password updated. Please sign in with your new password.'],
  ['the sign-in at the backend', /auth\/login$/, 'Password updated.'],
])('a password reset after a lost answer about %s', async (_, path, told) => {
  const app = await openWithLostAnswer(path, '/reset-password');
  await app.type('Enter your email', 'owner@acme.example');
  await app.pressUntil('Send reset code', shows('Step 2: Verify your code'));
  await app.type('Enter verification code', app.code());
  await app.pressUntil('Verify code', shows('Step 3: Set new password'));
  await app.type('Enter new password', PASSWORD);
  await app.type('Confirm new password', PASSWORD);
  await app.press('Reset password');
  await app.see(told);
  if (!told.startsWith('No answer')) return;
  await app.press('Back to sign in');
  await app.type('Enter your email', 'owner@acme.example');
  await app.type('Enter your password', PASSWORD);
  await app.press('Sign In');
  await app.see('Business Overview');
});
