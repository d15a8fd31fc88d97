import { NavigationContext } from 'expo-router/react-navigation';
import { use, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Alert } from 'react-native';
import type { Ask } from '@/core/alerts/ask-here';
import { useAppSettings } from '@/core/display-settings';
import { forgetAnswered } from '@/core/requests/once/open-try';
import { getSessionGeneration } from '@/core/requests/session';
import type { Sale } from '@/records/sale';
import { getSaleItemVariantId, isTakenBack } from '@/sales/returns/return-rules';
import type { SaleDraftItem } from '../sale/sale-draft';

/** What was told last of a sale whose page its user had left: they may have begun the same again. */
let announced = { sentAt: 0, at: 0, goods: '', words: '' };
const goodsOf = (lines: [variant: number, units: number][]) => JSON.stringify(lines);

/** Whether these goods are to be sold, though the same were on their way when they were entered, and told as sold since. */
export async function isStillToSell(ask: Ask, enteredAt: number, items: SaleDraftItem[]): Promise<boolean> {
  const { sentAt, at, goods, words } = announced;
  const isMeanwhile = sentAt <= enteredAt && enteredAt <= at;
  if (!isMeanwhile || goods !== goodsOf(items.map(({ vid, quantity }) => [vid, quantity]))) return true;
  return ask({
    title: 'Is this another one?',
    message: `The same was sold while you entered this: ${words}.`,
    confirmLabel: 'Another one',
    cancelLabel: 'The same one',
  });
}

/** Tells that a sale was made: in the window of its page, or wherever its user has gone while it was on its way. */
export function useMadeSale() {
  const navigation = use(NavigationContext);
  const { formatAmount } = useAppSettings();
  const [made, setMade] = useState<Sale>();
  const [session] = useState(getSessionGeneration);
  const isMounted = useRef(false);
  const unread = useRef<Sale>(undefined);
  const sentAt = useRef(0);

  function announce({ sale_ref, title, total_price, customer, items }: Sale) {
    // The next user of this phone is not told what the last one sold.
    if (session !== getSessionGeneration()) return;
    const goods = goodsOf(items.map((item) => [getSaleItemVariantId(item), item.quantity]));
    const buyer = customer?.full_name ? ` for ${customer.full_name}` : '';
    const words = `${sale_ref || title}: ${formatAmount(total_price)}${buyer}`;
    announced = { sentAt: sentAt.current, at: Date.now(), goods, words };
    Alert.alert('Sale successful', words);
  }

  // Whoever loses their place in the store at this moment loses the window, too.
  const announceUnread = useEffectEvent(() => unread.current && announce(unread.current));
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      announceUnread();
    };
  }, []);

  function show(sale?: Sale) {
    unread.current = sale;
    setMade(sale);
  }

  const close = () => {
    show();
    void forgetAnswered();
  };

  async function tell(sending: Promise<Sale | undefined>) {
    sentAt.current = Date.now();
    const sale = await sending;
    // It was there already, which they have read.
    if (!sale) return;
    // Whoever tried again has read that it was reversed since.
    if (isTakenBack(sale)) return;
    const isInView = isMounted.current && (navigation?.isFocused() ?? true);
    if (isInView) show(sale);
    else announce(sale);
  }
  return { tell, window: { visible: Boolean(made), sale: made, onDismiss: close } };
}
