import { useRef } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSingleAction } from '@/core/use-single-action';
import { Sheet } from '@/design/windows/sheet';
import { ImageScreenShot, type PictureTaker } from '@/device/view-picture';
import { Loading } from '@/pages/instead-of-data';
import type { Sale } from '@/records/sale';
import type { DocumentOrganization, SaleDocument } from '@/records/sale-document';
import { useSaleBulkPayment } from '../queries';
import { BaseRenderer } from './base-renderer';
import { shareImage } from './document-actions';
import { isLegacy, prepareDocument } from './document-content';

interface DocumentRendererProps {
  document: SaleDocument;
  sale: Sale;
  issuer: DocumentOrganization;
  visible: boolean;
  onClose: () => void;
}

/** The preview of a document, which can be shared as a picture. */
export function DocumentRenderer({ document, sale, issuer, visible, onClose }: DocumentRendererProps) {
  const picture = useRef<PictureTaker>(null);
  const { payment_ids, delivery_ids, return_ids } = document;
  const payments = useSaleBulkPayment(payment_ids, sale.id, isLegacy(document));
  const content = prepareDocument(document, sale, issuer, {
    payments: payments.data,
    deliveries: sale.records.flatMap((row) =>
      row.record_type === 'delivery' && delivery_ids.includes(row.id) ? [row] : [],
    ),
    returns: sale.records.flatMap((row) => (row.record_type === 'return' && return_ids.includes(row.id) ? [row] : [])),
  });
  const isWaiting = payments.isLoading && content.template.sections.includes('PAYMENT_SUMMARY');

  const [share, isSharing] = useSingleAction(async () => {
    const uri = await picture.current?.capture?.();
    if (uri) await shareImage(uri);
  });

  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title={content.title}
      action={{
        label: 'Share as Image',
        icon: 'image',
        loading: isSharing,
        disabled: isWaiting,
        // A failed capture changes nothing.
        onPress: () => void share().catch(() => undefined),
      }}
    >
      {isWaiting ? (
        <Loading />
      ) : (
        <ScrollView horizontal contentContainerStyle={styles.paper}>
          <ImageScreenShot ref={picture}>
            <BaseRenderer content={content} />
          </ImageScreenShot>
        </ScrollView>
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({ paper: { flexGrow: 1, justifyContent: 'center' } });
