import { act, renderHook } from '@testing-library/react-native';
import { useAge } from './use-clock';

const MINUTE_MS = 60_000;

test('"just now" changes while the page is open', async () => {
  jest.useFakeTimers({ now: new Date(2026, 5, 1, 12) });
  const soldAt = new Date().toISOString();
  const { result } = await renderHook(() => useAge(soldAt));
  expect(result.current).toBe('a few seconds ago');
  await act(() => jest.advanceTimersByTime(5 * MINUTE_MS));
  expect(result.current).toMatch(/^[45] minutes ago$/);
  jest.useRealTimers();
});
