import { StyleSheet } from 'react-native';
import { AppButton } from '@/design/button';

/** A figure that is known already. Pressed, it goes into its field, so that nobody has to type it. */
export const TakeOver = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <AppButton size="sm" mode="tonal" onPress={onPress} style={styles.button}>
    {label}
  </AppButton>
);

const styles = StyleSheet.create({ button: { alignSelf: 'flex-start' } });
