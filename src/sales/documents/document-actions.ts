import { Alert } from 'react-native';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { copyText } from '@/device/clipboard';
import { printPage, savePdf } from '@/device/printer';
import { type SharedFile, shareFile } from '@/device/share-file';
import { shareSheet } from '@/device/share-sheet';
import type { DocumentContent } from './document-content';
import { printablePage } from './document-html';

const PDF = { mimeType: 'application/pdf', UTI: 'com.adobe.pdf' };
const JPEG = { mimeType: 'image/jpeg', UTI: 'public.jpeg' };

/** The share sheet and the print dialog hide the app, which must not lock for that. */
const shareAsFile = (file: SharedFile) => withSystemPrompt(() => shareFile(file));
const shareAsText = (text: string) => withSystemPrompt(() => shareSheet.open(text, text));

export const printDocument = (content: DocumentContent) => withSystemPrompt(() => printPage(printablePage(content)));

export async function shareDocument(content: DocumentContent): Promise<void> {
  const uri = await savePdf(printablePage(content));
  if (uri && !(await shareAsFile({ uri, ...PDF, dialogTitle: 'Share document' }))) await shareAsText(uri);
}

export async function saveDocumentPdf(content: DocumentContent): Promise<void> {
  const uri = await savePdf(printablePage(content));
  if (uri && !(await shareAsFile({ uri, ...PDF, dialogTitle: 'Save PDF' })))
    Alert.alert('PDF ready', `Saved at: ${uri}`);
}

export async function shareImage(uri: string): Promise<void> {
  if (!(await shareAsFile({ uri, ...JPEG, dialogTitle: 'Share image' }))) await shareAsText(uri);
}

/** Copies the link where there is no share sheet. */
export async function shareLink(url: string): Promise<void> {
  if (shareSheet.isAvailable()) return shareAsText(url);
  await copyText(url);
  Alert.alert('Link copied', 'The verification link is ready to be pasted.');
}
