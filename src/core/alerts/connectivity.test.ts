import { subscribeToNetwork } from '@/device/network';
import { type Connectivity, watchConnectivity } from './connectivity';

jest.mock('@/device/network', () => ({ subscribeToNetwork: jest.fn(() => () => undefined) }));

const OFFLINE = { isConnected: false, isInternetReachable: false };
const ONLINE = { isConnected: true, isInternetReachable: undefined };

let serverAnswers = true;
let state: Connectivity;
let stop: () => void;
const ping = jest.fn(async () => {
  if (!serverAnswers) throw new Error('refused');
  return { ok: true };
});

const report = (network: { isConnected: boolean; isInternetReachable?: boolean }) =>
  jest.mocked(subscribeToNetwork).mock.lastCall?.[0](network);
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const strip = () => {
  if (!state.isOnline) return 'offline';
  if (!state.isServerReachable) return 'unreachable';
  return state.showBackOnline ? 'back' : 'fine';
};

beforeEach(() => {
  jest.useFakeTimers();
  ping.mockClear();
  serverAnswers = true;
  state = { isOnline: true, isServerReachable: true, showBackOnline: false };
  globalThis.fetch = ping as unknown as typeof fetch;
  stop = watchConnectivity((next) => {
    state = next;
  });
});
afterEach(() => {
  stop();
  jest.useRealTimers();
});

test('a short interruption: offline, a check at once, and a notice of 3 seconds', async () => {
  report(ONLINE);
  expect(ping).not.toHaveBeenCalled();
  report(OFFLINE);
  expect(strip()).toBe('offline');
  await pass(2000);
  report(ONLINE);
  expect(strip()).toBe('unreachable');
  await pass(0);
  expect(strip()).toBe('back');
  await pass(2000);
  report(OFFLINE);
  report(ONLINE);
  await pass(2900);
  expect(strip()).toBe('back');
  await pass(200);
  expect(strip()).toBe('fine');
  const checks = ping.mock.calls.length;
  await pass(30000);
  expect(ping).toHaveBeenCalledTimes(checks);
});

test('an unreachable server is checked every 8 seconds until it answers', async () => {
  serverAnswers = false;
  report(OFFLINE);
  report(ONLINE);
  await pass(15900);
  expect(strip()).toBe('unreachable');
  expect(ping).toHaveBeenCalledTimes(2);
  serverAnswers = true;
  await pass(200);
  expect(strip()).toBe('fine');
  await pass(30000);
  expect(ping).toHaveBeenCalledTimes(3);
});

test('after the watch has ended, a late answer changes nothing', async () => {
  serverAnswers = false;
  report(OFFLINE);
  report(ONLINE);
  stop();
  const last = state;
  await pass(30000);
  expect(ping).toHaveBeenCalledTimes(1);
  expect(state).toBe(last);
});
