import { useState } from 'react';
import { readTime } from '@/core/formats/calendar-day';
import { copyText } from '@/device/clipboard';
import { links } from '@/device/links';
import type { useExport } from './use-export';

const EXPIRED = 'This signed download link is invalid or has expired. Generate a new cloud link.';

/** Opens or copies the link to a finished export. `notice` says how that ended. */
export function useExportLink({ link, renewLink }: ReturnType<typeof useExport>, onOpened: () => void) {
  const [notice, setNotice] = useState<string>();

  const freshUrl = async () => {
    const end = readTime(link?.expires_at);
    const hasEnded = end && end.getTime() <= Date.now();
    return (link && !hasEnded ? link : await renewLink())?.cloud_url;
  };
  const download = async () => {
    const url = await freshUrl();
    if (!url) return setNotice(EXPIRED);
    await links.open(url).then(onOpened, () => setNotice('Could not open the download link.'));
  };
  const copy = async () => {
    const url = await freshUrl();
    if (!url) return setNotice(EXPIRED);
    const isCopied = await copyText(url).catch(() => false);
    setNotice(isCopied ? 'Signed download link copied.' : 'Clipboard is not available on this device.');
  };

  return { notice, download: () => void download(), copy: () => void copy() };
}
