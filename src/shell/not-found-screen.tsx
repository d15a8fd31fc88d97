import { Link, Stack } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';
import { APP_ROUTES } from '@/core/routes/app-routes';

export function NotFoundScreen() {
  return (
    <>
      <Stack.Screen options={{ title: 'Oops! Not Found' }} />
      <View style={styles.page}>
        <Text accessibilityRole="header" style={styles.title}>
          Page Not Found!
        </Text>
        <Link replace href={APP_ROUTES.appIndex} style={styles.link}>
          Go back to Home screen!
        </Link>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: '#25292e' },
  title: { color: '#fff', fontSize: 18 },
  link: { color: '#fff', fontSize: 20, paddingVertical: 12, textDecorationLine: 'underline' },
});
