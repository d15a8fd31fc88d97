import { act, renderHook, waitFor } from '@testing-library/react-native';
import { keyValueStore } from '@/device/key-value-store';
import { getStorage, removeStorageByPattern, setStorage } from './storage';
import { useLocalStorage } from './use-local-storage';

const INITIAL = { mode: 'system', primary: 'indigo' };

beforeEach(() => removeStorageByPattern('*'));

test('a change before the value is loaded is merged into the stored record', async () => {
  await setStorage('theme', { primary: 'teal' });
  const { result } = await renderHook(() => useLocalStorage('theme', INITIAL));
  await act(() => result.current.update('mode', 'dark'));
  expect(result.current).toMatchObject({ ready: true, state: { mode: 'dark', primary: 'teal' } });
  expect(await getStorage('theme')).toEqual({ mode: 'dark', primary: 'teal' });
});

test('a change is stored before the screen renders again', async () => {
  const { result } = await renderHook(() => useLocalStorage('theme', INITIAL));
  await waitFor(() => expect(result.current.ready).toBe(true));
  const write = jest.spyOn(keyValueStore, 'set');
  await act(async () => {
    void result.current.update('mode', 'dark');
    expect(write).toHaveBeenCalledTimes(1);
  });
  write.mockRestore();
});

test('a change shows in all components with the key, also back to the initial value', async () => {
  const hooks = await renderHook(() => [useLocalStorage('theme', INITIAL), useLocalStorage('theme', INITIAL)] as const);
  await waitFor(() => expect(hooks.result.current[1].ready).toBe(true));
  await act(() => hooks.result.current[0].update('mode', 'light'));
  expect(hooks.result.current[1].state.mode).toBe('light');
  await act(() => hooks.result.current[1].reset());
  expect(hooks.result.current[0].state).toEqual(INITIAL);
  expect(await getStorage('theme')).toBeNull();
});

test('the rows of a list share one read', async () => {
  await setStorage('theme', { mode: 'dark' });
  const read = jest.spyOn(keyValueStore, 'get');
  const { result } = await renderHook(() => [1, 2, 3].map(() => useLocalStorage('theme', INITIAL)));
  await waitFor(() => expect(result.current.map(({ state }) => state.mode)).toEqual(['dark', 'dark', 'dark']));
  expect(read).toHaveBeenCalledTimes(1);
  read.mockRestore();
});
