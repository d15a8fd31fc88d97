import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useSiteContext } from '@/core/session/site-context';
import { useBoolean } from '@/core/use-boolean';
import { useWriteReport } from '@/core/use-reported-write';
import { useSingleAction } from '@/core/use-single-action';
import { Touchable } from '@/design/buttons/touchable';
import { MenuItem } from '@/design/menus/menu-item';
import { RowMenu } from '@/design/menus/row-menu';
import { Glyph } from '@/design/pictures/glyph';
import { Chip2 } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import type { Sale } from '@/records/sale';
import type { SaleDocument } from '@/records/sale-document';
import { printDocument, saveDocumentPdf, shareDocument, shareLink } from './document-actions';
import { codeOf, issuerOf, prepareDocument } from './document-content';
import { DocumentRenderer } from './document-preview';
import { TYPE_ICON, TYPE_LABEL } from './document-types';
import { formatIssueDate } from './figures';

interface DocumentRowProps {
  document: SaleDocument;
  sale: Sale;
}

/** An issued document with its preview and its menu. */
export function DocumentRow({ document, sale }: DocumentRowProps) {
  const { colors } = useTheme();
  const { currentOrg, currentStore } = useSiteContext();
  const preview = useBoolean();
  const issuer = issuerOf(currentOrg, currentStore);
  const { document_type, generated_at } = document;
  const label = TYPE_LABEL[document_type] ?? document_type;

  return (
    <View style={styles.row}>
      <Touchable aria-label={`Show ${label}`} onPress={preview.onToggle} style={[styles.fill, styles.content]}>
        <View style={[styles.icon, { backgroundColor: colors.primaryContainer }]}>
          <Glyph name={TYPE_ICON[document_type] ?? 'file-document'} size={20} color={colors.onPrimaryContainer} />
        </View>
        <View style={styles.fill}>
          <Text variant="titleSmall">{label}</Text>
          {generated_at ? (
            <Text variant="bodySmall" style={{ color: colors.textSecondary }}>
              {formatIssueDate(generated_at)}
            </Text>
          ) : null}
        </View>
        {codeOf(document) ? <Chip2 label="QR" size="sm" /> : null}
      </Touchable>
      <Actions label={label} document={document} print={() => prepareDocument(document, sale, issuer)} />
      <DocumentRenderer
        document={document}
        sale={sale}
        issuer={issuer}
        visible={preview.value}
        onClose={preview.onFalse}
      />
    </View>
  );
}

type ActionsProps = { label: string; document: SaleDocument; print: () => ReturnType<typeof prepareDocument> };

function Actions({ label, document, print }: ActionsProps) {
  const code = codeOf(document);
  const [run, isBusy] = useSingleAction(useWriteReport());
  const perform = (action: () => Promise<void>, title: string, message: string) => () =>
    void run(action, { failed: { title, message } });

  return (
    <RowMenu name={label} isBusy={isBusy} minWidth={220}>
      {/^https?:\/\//i.test(code) ? (
        <MenuItem
          icon="link-variant"
          title="Share verification link"
          onPress={perform(() => shareLink(code), 'Share failed', 'Could not share the verification link.')}
        />
      ) : null}
      <MenuItem
        icon="share-variant"
        title="Share"
        onPress={perform(() => shareDocument(print()), 'Share failed', 'Could not share this document.')}
      />
      <MenuItem
        icon="printer"
        title="Print"
        onPress={perform(() => printDocument(print()), 'Print failed', 'Could not print this document.')}
      />
      <MenuItem
        icon="file-pdf-box"
        title="Save PDF"
        onPress={perform(() => saveDocumentPdf(print()), 'Save failed', 'Could not save this document.')}
      />
    </RowMenu>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  fill: { flex: 1, minWidth: 0 },
  content: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 44 },
  icon: { width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
});
