import { waitFor } from '@testing-library/react-native';
import { updates } from '@/device/updates';
import { openPage } from '@/testing/open-page';
import { AboutSection } from './about';

jest.mock('@/device/updates', () => ({
  updates: {
    isEnabled: true,
    createdAt: new Date('2026-12-20T09:00:00Z'),
    isNewerAvailable: jest.fn(),
    download: jest.fn(),
    restart: jest.fn(),
  },
}));

test('an update is checked for, downloaded and installed only when the user asks', async () => {
  const look = jest.mocked(updates.isNewerAvailable);
  const app = await openPage(AboutSection, { as: 'cashier' });
  look.mockRejectedValueOnce(new Error('No line.')).mockResolvedValueOnce(false).mockResolvedValue(true);
  await app.press(/^Check for Updates/);
  await app.see('No line.');
  await app.press(/^Check for Updates/);
  await app.see('You already have the latest version.');
  await app.press(/^Check for Updates/);
  await app.press('Later');
  await app.press(/^Install Update/);
  expect(updates.restart).not.toHaveBeenCalled();
  await app.press('Restart now');
  await waitFor(() => expect(updates.restart).toHaveBeenCalled());

  await app.press(/^About Kelvaro/);
  await app.see('Dec 20, 2026');
  await app.see(/Open Database License/);
});
