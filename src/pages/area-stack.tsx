import { Stack } from 'expo-router';

/** Only pages that open as sheets are listed. */
type AreaStackProps = { sheets?: string[] };

/** The layout of an area: a stack of pages, each with its own header. */
export const AreaStack = ({ sheets = [] }: AreaStackProps) => (
  <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: 'transparent' } }}>
    {/* An area begins with the first page that is named here. */}
    {sheets.length > 0 ? <Stack.Screen name="index" /> : null}
    {sheets.map((name) => (
      <Stack.Screen key={name} name={name} options={{ presentation: 'formSheet' }} />
    ))}
  </Stack>
);
