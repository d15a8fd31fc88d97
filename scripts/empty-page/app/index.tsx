/*
 * Shows a button that opens the second screen; bench.ts finds both texts by their wording.
 */
import { router } from 'expo-router';
import { Button, Text } from 'react-native-paper';

export default function FirstScreen() {
  return (
    <>
      <Button onPress={() => router.push('./second')}>Open</Button>
      <Text>First screen</Text>
    </>
  );
}
