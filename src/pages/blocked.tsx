import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';

/** Says why there is nothing here for this user. */
export const Blocked = ({ reason }: { reason: string }) => (
  <View style={styles.centred}>
    <Text variant="bodyLarge" style={styles.text}>
      {reason}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  centred: { flex: 1, justifyContent: 'center', alignItems: 'center', padding: 24 },
  text: { textAlign: 'center' },
});
