import { Text } from 'react-native-paper';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { TextLines } from '@/design/texts/text-lines';
import { useTheme } from '@/design/theme/use-theme';
import type { ProductImportResult } from '@/records/product';

const MOST_ERRORS = 20;

export interface ImportRun {
  result: ProductImportResult;
  isDryRun: boolean;
}

interface ImportResultProps extends ImportRun {
  /** Gets the place on the page, to scroll there. */
  onPlaced: (y: number) => void;
}

export function ImportResult({ result, isDryRun, onPlaced }: ImportResultProps) {
  const { colors } = useTheme();
  const lines = [
    `Processed rows: ${result.processed_rows}`,
    `Succeeded rows: ${result.succeeded_rows}`,
    `Failed rows: ${result.failed_rows}`,
    `Skipped rows: ${result.skipped_rows}`,
    `Created products: ${result.created_products}`,
    `Updated products: ${result.updated_products}`,
    `Created variants: ${result.created_variants}`,
    `Updated variants: ${result.updated_variants}`,
  ];
  return (
    <AppSurface gap={8} aria-live="polite" onLayout={({ nativeEvent }) => onPlaced(nativeEvent.layout.y)}>
      <AppSectionHeader title="Import result" subtitle={isDryRun ? 'A dry run: nothing has been saved.' : undefined} />
      <TextLines lines={lines} />
      {result.errors.length > 0 ? <AppSectionHeader compact title="Row errors" /> : null}
      {result.errors.slice(0, MOST_ERRORS).map(({ row_index, message }) => (
        <Text variant="bodyMedium" key={row_index} style={{ color: colors.error }}>
          {`Row ${row_index}: ${message}`}
        </Text>
      ))}
    </AppSurface>
  );
}
