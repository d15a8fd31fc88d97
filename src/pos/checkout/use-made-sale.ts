import { NavigationContext } from 'expo-router/react-navigation';
import { use, useEffect, useRef, useState } from 'react';
import { Alert } from 'react-native';
import { useAppSettings } from '@/core/display-settings';
import type { Sale } from '@/records/sale';

/** Pressed again on a slow line, a sale is made once and answered twice. */
const told = new Set<string>();

/** Tells that a sale was made: in the window of its page, or wherever its user has gone while it was on its way. */
export function useMadeSale() {
  const navigation = use(NavigationContext);
  const { formatAmount } = useAppSettings();
  const [made, setMade] = useState<Sale>();
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);

  function tell(sale: Sale) {
    const name = `${sale.id} ${sale.sold_at}`;
    if (told.has(name)) return;
    told.add(name);
    const isInView = isMounted.current && (navigation?.isFocused() ?? true);
    if (isInView) return setMade(sale);
    const { sale_ref, title, total_price, customer } = sale;
    const buyer = customer?.full_name ? ` for ${customer.full_name}` : '';
    Alert.alert('Sale successful', `${sale_ref || title}: ${formatAmount(total_price)}${buyer}`);
  }
  return { tell, window: { visible: Boolean(made), sale: made, onDismiss: () => setMade(undefined) } };
}
