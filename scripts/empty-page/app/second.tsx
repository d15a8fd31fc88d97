/*
 * Shows the text by which bench.ts knows that this screen has opened.
 */
import { Text } from 'react-native-paper';

export default function SecondScreen() {
  return <Text>Second screen</Text>;
}
