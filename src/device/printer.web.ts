import type { PrintablePage } from './printer';

/** Prints the page alone, from a hidden frame without scripts. */
export async function printPage({ html }: PrintablePage): Promise<void> {
  const frame = document.createElement('iframe');
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals');
  frame.title = 'Document to print';
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0;visibility:hidden';
  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }));
  frame.srcdoc = html;
  document.body.append(frame);
  await loaded;
  // Some browsers return at once, and print afterwards.
  frame.contentWindow?.addEventListener('afterprint', () => frame.remove());
  frame.contentWindow?.print();
}

/** In a browser, the print dialog saves the page as a PDF. */
export async function savePdf(page: PrintablePage): Promise<null> {
  await printPage(page);
  return null;
}
