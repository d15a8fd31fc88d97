import { type ComponentProps, cloneElement, isValidElement, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { TextInput as KitInput } from 'react-native-paper';

type IconProps = ComponentProps<typeof KitInput.Icon>;

/**
 * Prepares an icon inside a text field. The keyboard and screen readers skip it unless it can be pressed, and then it is
 * large enough for a finger.
 */
export function fitIcon(icon: ReactNode, isInputEnabled: boolean): ReactNode {
  if (!isValidElement<IconProps>(icon) || icon.type !== KitInput.Icon) return icon;
  const { onPress, style } = icon.props;
  if (onPress) return cloneElement(icon, { style: [styles.touch, style], ...(!isInputEnabled && { disabled: true }) });
  return cloneElement(icon, { tabIndex: -1, accessible: false, 'aria-hidden': true });
}

const styles = StyleSheet.create({ touch: { width: 44, height: 44, margin: 0 } });
