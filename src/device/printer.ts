import { printAsync, printToFileAsync } from 'expo-print';
import { backFromWindow } from './app-activity';
import { deleteAfterNext } from './temporary-files';

/** A page that holds all it needs, and its paper in millimetres. */
export interface PrintablePage {
  html: string;
  width: number;
  height: number;
}

const points = (millimetres: number) => Math.round((millimetres * 72) / 25.4);

/** Where the page lies as a PDF file; null where the platform makes none and has offered to save one itself. */
export async function savePdf({ html, width, height }: PrintablePage): Promise<string | null> {
  // The phone's text size is for its screen: on paper it would push the sums over the edge.
  const { uri } = await printToFileAsync({ html, width: points(width), height: points(height), textZoom: 100 });
  deleteAfterNext(uri);
  return uri;
}

/** Opens the print dialog. What it gets is the very file that would be shared. */
export async function printPage(page: PrintablePage): Promise<void> {
  const uri = await savePdf(page);
  if (!uri) return;
  await printAsync({ uri });
  await backFromWindow();
}
