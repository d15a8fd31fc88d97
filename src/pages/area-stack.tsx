import { Stack } from 'expo-router';

/** A page of an area, by the name of its route; a sheet rises over the page that opened it. */
type AreaPage = string | { sheet: string };

/** The layout of an area: its pages on one stack. Each draws its own header. */
export const areaStack =
  (...pages: AreaPage[]) =>
  () => (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }}>
      {pages.map((page) =>
        typeof page === 'string' ? (
          <Stack.Screen key={page} name={page} />
        ) : (
          <Stack.Screen key={page.sheet} name={page.sheet} options={{ presentation: 'formSheet' }} />
        ),
      )}
    </Stack>
  );
