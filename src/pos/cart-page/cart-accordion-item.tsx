import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { aliasDate } from '@/core/formats/dates';
import { counted, ellipsizeString } from '@/core/formats/text';
import { useSiteContext } from '@/core/session/site-context';
import { CheckBox } from '@/design/buttons/check-box';
import { AppSurface } from '@/design/cards/surface';
import { Accordion } from '@/design/lists/accordion';
import { MenuDivider, MenuItem } from '@/design/menus/menu-item';
import { RowMenu } from '@/design/menus/row-menu';
import { useTheme } from '@/design/theme/use-theme';
import type { OfflineCart } from '@/records/cart';
import type { UploadFile } from '@/records/upload';

interface CartAccordionItemProps {
  cart: OfflineCart;
  /** "Confirm sale" sells the selected cart. */
  isSelected: boolean;
  isExpanded: boolean;
  receipt?: UploadFile;
  onToggleSelect: () => void;
  onToggleExpand: () => void;
  onCaptureReceipt: () => void;
  onDelete: () => void;
  children: ReactNode;
}

export function CartAccordionItem(props: CartAccordionItemProps) {
  const { cart, isSelected, isExpanded, receipt, children } = props;
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const takesPhoto = useSiteContext().currentStore?.settings.receipt_capture_enabled;
  const name = cart.customer?.full_name || cart.title;

  return (
    <AppSurface padding={0} style={isSelected && { borderColor: colors.primary, borderWidth: 1 }}>
      <Accordion
        title={name}
        expanded={isExpanded}
        onToggle={props.onToggleExpand}
        headerStyle={styles.header}
        left={
          <View style={styles.tick}>
            <CheckBox label={`Sell ${name}`} checked={isSelected} onChange={props.onToggleSelect} />
          </View>
        }
        headerContent={
          <>
            <Text variant="titleMedium">{name}</Text>
            <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
              {`Last used ${aliasDate(cart.updated_at, true)}`}
            </Text>
            <Text variant="bodyMedium">{`${counted(cart.quantity, 'item')} - Total: ${formatAmount(cart.total_price)}`}</Text>
            {cart.unsettledSale ? (
              <Text variant="bodySmall" style={{ color: colors.warning }}>
                May be sold already. Sell it again: it counts only once.
              </Text>
            ) : null}
            {takesPhoto ? (
              <Text variant="bodySmall" style={{ color: receipt ? colors.success : colors.error }}>
                {receipt ? `Receipt: ${ellipsizeString(receipt.name)}` : 'No receipt captured'}
              </Text>
            ) : null}
          </>
        }
        right={
          <RowMenu name={name}>
            {takesPhoto ? <MenuItem title="Capture receipt" icon="camera" onPress={props.onCaptureReceipt} /> : null}
            {takesPhoto ? <MenuDivider /> : null}
            <MenuItem title="Delete cart" icon="delete" onPress={props.onDelete} />
          </RowMenu>
        }
      >
        <Divider />
        {children}
      </Accordion>
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  header: { paddingVertical: 8, paddingRight: 4 },
  tick: { paddingHorizontal: 14 },
});
