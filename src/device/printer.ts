import { printAsync, printToFileAsync } from 'expo-print';
import { backFromWindow } from './app-activity';
import { deleteAfterNext } from './temporary-files';

/** An HTML page without links to other files, and its paper size in millimetres. */
export interface PrintablePage {
  html: string;
  width: number;
  height: number;
}

const points = (millimetres: number) => Math.round((millimetres * 72) / 25.4);

/**
 * Saves the page as a PDF and returns its address. Null if the platform has only a dialog for that, which has opened.
 */
export async function savePdf({ html, width, height }: PrintablePage): Promise<string | null> {
  // The phone's text size is for its screen. On paper it would push the totals over the edge.
  const { uri } = await printToFileAsync({ html, width: points(width), height: points(height), textZoom: 100 });
  deleteAfterNext(uri);
  return uri;
}

/** Opens the print dialog with the PDF that would be shared, so that both look alike. */
export async function printPage(page: PrintablePage): Promise<void> {
  const uri = await savePdf(page);
  if (!uri) return;
  await printAsync({ uri });
  await backFromWindow();
}
