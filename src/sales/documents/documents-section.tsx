import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { useSiteContext } from '@/core/session/site-context';
import { useBoolean } from '@/core/use-boolean';
import { useReportedWrite } from '@/core/use-reported-write';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { DropdownMenu } from '@/design/menus/dropdown-menu';
import { MenuItem } from '@/design/menus/menu-item';
import { AppSectionHeader } from '@/design/texts/section-header';
import { InsteadOfData } from '@/pages/instead-of-data';
import type { Sale } from '@/records/sale';
import { useCreateSaleDocument } from '../changes';
import { useSaleDocuments } from '../queries';
import { DocumentRow } from './document-row';

/** The documents of a sale, and a button for its final receipt. */
export function DocumentsSection({ sale }: { sale: Sale }) {
  const documents = useSaleDocuments(sale.id);
  const mode = useSiteContext().currentStore?.settings?.final_receipt_mode;
  const hasFinalReceipts = sale.store.receipt_generation_enabled && (mode === 'manual' || mode === 'automatic');
  const canGenerate = hasFinalReceipts && sale.status === 'completed';
  return (
    <AppSurface gap={16}>
      <AppSectionHeader
        title="Documents"
        action={canGenerate ? <Generate sale={sale} /> : null}
        style={styles.header}
      />
      {documents.data?.map((document) => (
        <DocumentRow key={document.id} document={document} sale={sale} />
      ))}
      {documents.data ? null : <InsteadOfData query={documents} failed="The documents could not be loaded" />}
      {documents.data?.length === 0 ? <Text variant="bodyMedium">No documents generated yet.</Text> : null}
    </AppSurface>
  );
}

function Generate({ sale }: { sale: Sale }) {
  const menu = useBoolean();
  const create = useCreateSaleDocument(sale);
  const [generate, isBusy] = useReportedWrite(() => create.mutateAsync({ document_type: 'final_receipt' }), {
    failed: { title: 'Document not generated', message: 'Could not generate this document.' },
  });
  return (
    <DropdownMenu
      visible={menu.value}
      onDismiss={menu.onFalse}
      align="right"
      anchor={
        <AppButton size="sm" icon="plus" loading={isBusy} disabled={isBusy} onPress={menu.onToggle}>
          Generate
        </AppButton>
      }
    >
      <MenuItem title="Final Receipt" icon="file-document-check" onPress={() => void generate()} />
    </DropdownMenu>
  );
}

const styles = StyleSheet.create({ header: { alignItems: 'center' } });
