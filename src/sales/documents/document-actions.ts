import { Alert } from 'react-native';
import { copyText } from '@/device/clipboard';
import { printPage, savePdf } from '@/device/printer';
import { shareFile } from '@/device/share-file';
import { shareSheet } from '@/device/share-sheet';
import type { DocumentContent } from './document-content';
import { printablePage } from './document-html';

const PDF = { mimeType: 'application/pdf', UTI: 'com.adobe.pdf' };
const JPEG = { mimeType: 'image/jpeg', UTI: 'public.jpeg' };

export const printDocument = (content: DocumentContent) => printPage(printablePage(content));

export async function shareDocument(content: DocumentContent): Promise<void> {
  const uri = await savePdf(printablePage(content));
  if (uri && !(await shareFile({ uri, ...PDF, dialogTitle: 'Share document' }))) await shareSheet.open(uri, uri);
}

export async function saveDocumentPdf(content: DocumentContent): Promise<void> {
  const uri = await savePdf(printablePage(content));
  if (uri && !(await shareFile({ uri, ...PDF, dialogTitle: 'Save PDF' }))) Alert.alert('PDF ready', `Saved at: ${uri}`);
}

export async function shareImage(uri: string): Promise<void> {
  if (!(await shareFile({ uri, ...JPEG, dialogTitle: 'Share image' }))) await shareSheet.open(uri, uri);
}

/** Where there is no share sheet, the address is copied. */
export async function shareLink(url: string): Promise<void> {
  if (shareSheet.isAvailable()) return shareSheet.open(url, url);
  await copyText(url);
  Alert.alert('Link copied', 'The verification link is ready to be pasted.');
}
