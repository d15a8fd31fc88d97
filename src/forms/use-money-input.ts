import { useContext, useRef, useState } from 'react';
import type { FocusEvent, TextInputSelectionChangeEvent } from 'react-native';
import { SiteContext } from '@/core/session/site-context';
import { cleanNumberText, cursorBefore, displayNumber, displayTyped, readEdit, withPointInGroups } from './number-text';

interface MoneyInputOptions {
  initialValue?: string;
  locale?: string;
  currency?: string;
  maxDecimals?: number;
  useDecimals?: boolean;
  showCurrencySymbol?: boolean;
  fillOnBlur?: boolean;
}

function currencyFormat(locale: string, currency: string) {
  const format = (amount: number, decimals: number) =>
    new Intl.NumberFormat(locale, {
      style: 'currency',
      currency,
      minimumFractionDigits: decimals,
      maximumFractionDigits: decimals,
    }).format(amount);
  return { format, sign: format(0, 0).replace(/[\d\s]/g, '') };
}

/** The state of a number box: groups thousands while the user types, and fills up the decimals when they leave it. */
export function useMoneyInput({
  initialValue = '',
  locale = 'en-NG',
  currency = '',
  maxDecimals = 2,
  useDecimals = true,
  showCurrencySymbol = true,
  fillOnBlur = true,
}: MoneyInputOptions = {}) {
  const site = useContext(SiteContext);
  const code = currency || site?.currentOrg?.currency || 'NGN';
  const clean = (value: unknown) => cleanNumberText(value, useDecimals, maxDecimals);
  const [raw, setRaw] = useState(() => clean(initialValue));
  const [phase, setPhase] = useState<'given' | 'entered' | 'left'>('given');
  // Puts the cursor back where it was among the digits, after commas have moved them.
  const [selection, setSelection] = useState<{ start: number; end: number }>();
  const cursor = useRef(0);

  const money = showCurrencySymbol ? currencyFormat(locale, code) : undefined;
  const showsZeroDecimals = phase === 'left' && fillOnBlur;
  const value =
    phase === 'entered'
      ? displayTyped(raw, money?.sign)
      : displayNumber(raw, { useDecimals, maxDecimals, showsZeroDecimals, inCurrency: money?.format });

  return {
    value,
    raw,
    onChangeText(typed: string): string {
      const { text, signsBehind } = readEdit(value, typed, cursor.current);
      const next = clean(withPointInGroups(value, text));
      const at = cursorBefore(displayTyped(next, money?.sign), signsBehind);
      setSelection(signsBehind > 0 ? { start: at, end: at } : undefined);
      setRaw(next);
      setPhase('entered');
      return next;
    },
    selection,
    onSelectionChange({ nativeEvent }: TextInputSelectionChangeEvent) {
      cursor.current = nativeEvent.selection.end;
      setSelection(undefined);
    },
    onFocus(event?: FocusEvent) {
      setPhase('entered');
      // In a browser, the Tab key selects the whole text. Selects it again without its zeros.
      const box = event?.target as unknown as Partial<HTMLInputElement> | undefined;
      if (value === '' || box?.selectionStart !== 0 || box.selectionEnd !== value.length) return;
      cursor.current = displayTyped(raw, money?.sign).length;
      setSelection({ start: 0, end: cursor.current });
    },
    onBlur: () => setPhase('left'),
    getNumber: () => (raw === '' ? undefined : Number(raw)),
    clear: () => setRaw(''),
    setRaw,
    setValue(given: unknown): string {
      const next = clean(given);
      setRaw(next);
      return next;
    },
  };
}
