import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { readTime } from '@/core/formats/calendar-day';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { Glyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import type { ExportDelivery, ExportRequest } from '@/records/data-export';
import type { useExport } from './use-export';

const DELIVERED: Record<ExportDelivery, string> = {
  download: 'is ready to download',
  email: 'has been sent via email',
  'cloud-link': 'is available via cloud link',
};

interface ReadyExportProps {
  request: ExportRequest;
  exporting: ReturnType<typeof useExport>;
  onCopy: () => void;
}

/** Says how to get the finished file. */
export function ReadyExport({ request, exporting, onCopy }: ReadyExportProps) {
  const { colors } = useTheme();
  const { format, delivery_method: delivery } = request;
  const { id, link } = exporting;
  const linkEnd = readTime(link?.expires_at);
  return (
    <>
      <View style={styles.line}>
        <Glyph name="check-circle" size={14} color={colors.success} />
        <Text variant="bodyMedium" style={{ color: colors.success }}>
          {`Your data ${DELIVERED[delivery]}.`}
        </Text>
      </View>
      <AppSurface padding={{ horizontal: 16 }}>
        {delivery === 'download' ? (
          <ListRow
            icon={format === 'csv' ? 'grid-outline' : 'document-outline'}
            title={`Export.${format}`}
            description={`ID: ${id}`}
            last
          />
        ) : null}
        {delivery === 'email' ? (
          <ListRow
            icon="checkmark-circle-outline"
            title="Email Sent"
            description="Your export has been generated and emailed as an attachment."
            last
          />
        ) : null}
        {delivery === 'cloud-link' ? (
          <ListRow
            icon="link"
            title="Copy signed link"
            description={linkEnd ? `Expires at ${linkEnd.toLocaleString()}` : 'Temporary secure link'}
            onPress={onCopy}
            last
          />
        ) : null}
      </AppSurface>
    </>
  );
}

const styles = StyleSheet.create({ line: { flexDirection: 'row', alignItems: 'center', gap: 4 } });
