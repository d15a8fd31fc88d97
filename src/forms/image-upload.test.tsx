import { waitFor } from '@testing-library/react-native';
import { pickImage } from '@/device/image-picker';
import { openPage } from '@/testing/open-page';
import { Uploader } from './image-upload';

jest.mock('@/device/image-picker', () => ({
  ...jest.requireActual('@/device/image-picker'),
  pickImage: jest.fn(async () => null),
}));

test('a picture with `isUncropped`, such as a long receipt, is not cropped', async () => {
  const page = await openPage(() => <Uploader isUncropped />, { as: 'owner' });
  await page.press('Library');
  await waitFor(() => expect(pickImage).toHaveBeenCalledWith('library', true));
});
