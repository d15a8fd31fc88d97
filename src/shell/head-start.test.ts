import { secureStore } from '@/device/secure-store';
import { readAhead } from './head-start';

test('a start waits only so long for the device', async () => {
  jest.spyOn(secureStore, 'get').mockReturnValue(new Promise(() => undefined));
  const told = jest.spyOn(console, 'error').mockReturnValue();
  await readAhead();
  expect(told).toHaveBeenCalledTimes(1);
});
