import { Stack } from 'expo-router';

/** Named are only the pages that rise as sheets over the one that opened them. */
type AreaStackProps = { sheets?: string[] };

/** The layout of an area: its pages on one stack, each with a header of its own. */
export const AreaStack = ({ sheets = [] }: AreaStackProps) => (
  <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }}>
    {/* An area begins with the first page that is named here. */}
    {sheets.length > 0 ? <Stack.Screen name="index" /> : null}
    {sheets.map((name) => (
      <Stack.Screen key={name} name={name} options={{ presentation: 'formSheet' }} />
    ))}
  </Stack>
);
