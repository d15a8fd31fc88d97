/*
 * Runs one scenario against both select fields: the query is pending, fails, is tried again and
 * succeeds. The test holds the promise of each load and settles it by hand, so every state lasts
 * until it has been checked.
 */
import { QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { PaperProvider } from 'react-native-paper';
import { AuthContext, type AuthContextValue } from '@/core/session/auth-context';
import { buildTheme } from '@/design/theme/theme';
import { SelectField, type SelectFieldProps } from './select-field';
import { SelectListField } from './select-list-field';

jest.mock(
  'react-native-safe-area-context',
  () => jest.requireActual('react-native-safe-area-context/jest/mock').default,
);

const signedIn = { isLoggedIn: true, sessionToken: 'token' } as AuthContextValue;

type Load = () => Promise<string[]>;

function Categories({ Field, load }: { Field: (props: SelectFieldProps) => React.ReactNode; load: Load }) {
  // Without `retry: false` the query would load again by itself before it showed the error.
  const query = useQuery({ queryKey: ['categories'], queryFn: load, retry: false });
  return <Field label="Category" required options={query.data} query={query} onChange={jest.fn()} />;
}

test.each([
  ['sheet', SelectField, 'No options available'],
  ['full list', SelectListField, 'No options found'],
])('a %s without options says whether they are loading or have failed', async (_, Field, nothing) => {
  // An infinite `gcTime` sets no clean-up timer that could outlast the test.
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Number.POSITIVE_INFINITY } } });
  // Each load replaces this, so the later `resolve` settles the second attempt and not the
  // rejected first one.
  let answer: { resolve: (options: string[]) => void; reject: (error: Error) => void } | undefined;
  const load: Load = () =>
    new Promise((resolve, reject) => {
      answer = { resolve, reject };
    });
  await render(
    <QueryClientProvider client={client}>
      <AuthContext value={signedIn}>
        <PaperProvider theme={buildTheme('light', 'indigo', 'teal')}>
          <Categories Field={Field} load={load} />
        </PaperProvider>
      </AuthContext>
    </QueryClientProvider>,
  );
  await fireEvent.press(screen.getByLabelText('Category'));
  expect(screen.getByLabelText('Loading options')).toBeTruthy();

  answer?.reject(new Error('HTTP 500'));
  await fireEvent.press(await screen.findByText('Try again'));
  // A second attempt must look like loading again, not like an empty list.
  expect(await screen.findByLabelText('Loading options')).toBeTruthy();
  expect(screen.queryByText(nothing)).toBeNull();

  answer?.resolve(['Drinks']);
  expect(await screen.findByText('Drinks')).toBeTruthy();
});
