import { StyleSheet } from 'react-native';
import { AppButton } from '@/design/buttons/button';

/** Fills a known amount into a field: "Full balance: ₦500". */
export const FillButton = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <AppButton size="sm" mode="tonal" onPress={onPress} style={styles.button}>
    {label}
  </AppButton>
);

const styles = StyleSheet.create({ button: { alignSelf: 'flex-start' } });
