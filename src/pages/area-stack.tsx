import { Stack } from 'expo-router';

/** The layout of an area: its pages on one stack. Each draws its own header. */
export const areaStack =
  (...pages: string[]) =>
  () => (
    <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }}>
      {pages.map((name) => (
        <Stack.Screen key={name} name={name} />
      ))}
    </Stack>
  );
