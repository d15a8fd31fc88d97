process.env.EXPO_PUBLIC_BUILD ??= 'development';
process.env.EXPO_PUBLIC_API_URL ??= 'http://backend.test/api';

jest.mock('@react-native-async-storage/async-storage', () =>
  jest.requireActual('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
jest.mock('@gorhom/bottom-sheet', () => jest.requireActual('@gorhom/bottom-sheet/mock'));
// The thread on which animations run, which only a phone has.
jest.mock('react-native-worklets', () => jest.requireActual('react-native-worklets/src/mock'));

// Animations jump to their end: otherwise each frame follows the last at once, and the app gets no time for more.
Object.defineProperty(jest.requireActual('react-native').Platform, 'isDisableAnimations', { value: true });
// React asks for the time at each element that it draws, and the preset's mock remembers every answer.
performance.now = Date.now;

// The bundler's list of all route files.
jest.mock('expo-router/_ctx', () => {
  const { default: requireContext } = jest.requireActual('expo-router/build/testing-library/require-context-ponyfill');
  return { ctx: requireContext(`${__dirname}/../src/app`) };
});

// Jest imports nothing while a test runs. Nigeria is enough for tests.
jest.mock('../src/core/tables/towns/files', () => ({
  townFiles: { N: async () => ({ default: jest.requireActual('../src/core/tables/towns/N.json') }) },
}));
