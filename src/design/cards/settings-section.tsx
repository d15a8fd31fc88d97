import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { AppSectionHeader } from '@/design/texts/section-header';
import { AppSurface } from './surface';

/** The heading above a group of settings. */
export function SectionHeader({ title }: { title: string }) {
  return <AppSectionHeader compact title={title} style={styles.header} />;
}

/** The card around a group of settings. On other pages it is an `AppSurface`. */
export function Card({ children }: { children?: ReactNode }) {
  return (
    <AppSurface elevated padding={{ horizontal: 16 }} style={styles.card}>
      {children}
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  header: { marginHorizontal: 16, marginTop: 24, marginBottom: 8 },
  card: { marginHorizontal: 16 },
});
