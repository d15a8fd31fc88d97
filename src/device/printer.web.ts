import type { PrintablePage } from './printer';

/** Prints the document alone, from a hidden frame in which no script runs. */
export async function printPage({ html }: PrintablePage): Promise<void> {
  const frame = document.createElement('iframe');
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals');
  frame.title = 'Document to print';
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0;visibility:hidden';
  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }));
  frame.srcdoc = html;
  document.body.append(frame);
  await loaded;
  // Some browsers come back at once, and print afterwards.
  frame.contentWindow?.addEventListener('afterprint', () => frame.remove());
  frame.contentWindow?.print();
}

/** The browser's print dialog saves the page as a PDF. */
export async function savePdf(page: PrintablePage): Promise<null> {
  await printPage(page);
  return null;
}
