const page = globalThis.document as Document | undefined;
const keyOf = (name: string) => `quorvan.${name}`;

export const getCsrfToken = () => page?.querySelector('meta[name="csrf-token"]')?.getAttribute('content') ?? null;

export const is_touch_enabled = () =>
  page !== undefined && ('ontouchstart' in globalThis || navigator.maxTouchPoints > 0);

export const persistFormData = (name: string, value: unknown) =>
  globalThis.localStorage?.setItem(keyOf(name), JSON.stringify(value));

export const getFormData = (name: string): unknown =>
  JSON.parse(globalThis.localStorage?.getItem(keyOf(name)) ?? 'null');

export const destroyFormData = (name: string) => globalThis.localStorage?.removeItem(keyOf(name));

export function Base64Uploader(event: { target: { files?: ArrayLike<Blob> | null } }) {
  const file = event.target.files?.[0];
  if (file) new FileReader().readAsDataURL(file);
}
