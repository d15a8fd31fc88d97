import { StyleSheet } from 'react-native';
import { AppButton } from '@/design/button';

/** A button that fills a known amount into a field. */
export const TakeOver = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <AppButton size="sm" mode="tonal" onPress={onPress} style={styles.button}>
    {label}
  </AppButton>
);

const styles = StyleSheet.create({ button: { alignSelf: 'flex-start' } });
