import { StyleSheet, View } from 'react-native';
import { ThemeProvider } from 'react-native-paper';
import { buildReceiptTheme } from '@/design/theme/theme';
import type { DocumentContent } from './document-content';
import { contentWidth } from './page-sizes';
import { SectionView } from './section-view';
import { sectionsOf } from './sections';

const SPACE_AFTER: Record<string, number> = { LOGO: 0, HEADER: 12, BUSINESS_INFO: 12 };

/** A document on the screen: as wide as its paper, and light in dark mode too. */
export function BaseRenderer({ content }: { content: DocumentContent }) {
  const theme = buildReceiptTheme(content.organization.brand_color);
  const sections = sectionsOf(content);
  return (
    <ThemeProvider theme={theme}>
      <View style={[styles.page, { width: contentWidth(content.template), backgroundColor: theme.colors.surface }]}>
        {sections.map(({ id, section }, index) => {
          const marginBottom = index === sections.length - 1 ? 0 : (SPACE_AFTER[id] ?? 16);
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: a template may name a section twice, and never changes here
            <View key={index} style={{ marginBottom }}>
              <SectionView section={section} />
            </View>
          );
        })}
      </View>
    </ThemeProvider>
  );
}

const styles = StyleSheet.create({ page: { padding: 16 } });
