import { settings } from '@/device/settings';

function fullUrl(value: string): string {
  if (value.startsWith('http')) return value;
  return `${settings.apiBaseUrl}${value.startsWith('/media/') ? value : `/media/${value}`}`;
}

/** The address of a stored picture at a size, or of a picture just picked on the device. */
export function getMediaUrl(value: unknown, size = 'small'): string {
  if (!value) return '';
  if (typeof value === 'object') {
    const { uri } = value as { uri?: unknown };
    return typeof uri === 'string' ? uri : '';
  }
  if (typeof value !== 'string') return '';
  const url = fullUrl(value);
  if (size === 'large') return url;
  const [path = '', ...query] = url.split(/(?=[?#])/);
  const sized = path.replace(/\.([^./]*)$/, `_${size}.$1`);
  return [sized, ...query].join('');
}
