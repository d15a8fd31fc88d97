import type { SharedFile } from './share-file';

/** Opens the browser's share sheet. Browsers that can't share files download the file. */
export async function shareFile({ uri, mimeType, dialogTitle }: SharedFile): Promise<boolean> {
  const name = `document.${mimeType.split('/')[1]}`;
  const file = new File([await (await fetch(uri)).blob()], name, { type: mimeType });
  if (navigator.canShare?.({ files: [file] })) {
    // Closing the sheet is not an error.
    await navigator.share({ files: [file], title: dialogTitle }).catch((error: Error) => {
      if (error.name !== 'AbortError') throw error;
    });
    return true;
  }
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  URL.revokeObjectURL(link.href);
  return true;
}
