process.env.EXPO_PUBLIC_BUILD ??= 'development';
process.env.EXPO_PUBLIC_API_URL ??= 'http://backend.test/api';

jest.mock('@react-native-async-storage/async-storage', () =>
  jest.requireActual('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
jest.mock('@gorhom/bottom-sheet', () => jest.requireActual('@gorhom/bottom-sheet/mock'));
