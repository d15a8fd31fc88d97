import { type ComponentProps, cloneElement, isValidElement, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { TextInput as KitInput } from 'react-native-paper';

type IconProps = ComponentProps<typeof KitInput.Icon>;

/**
 * An icon inside a text field: a mere picture is no stop on the way through the form, neither for the keyboard nor for
 * a screen reader, and one that can be pressed is as large as a finger.
 */
export function fitIcon(icon: ReactNode, takesInput: boolean): ReactNode {
  if (!isValidElement<IconProps>(icon) || icon.type !== KitInput.Icon) return icon;
  const { onPress, style } = icon.props;
  if (onPress) return cloneElement(icon, { style: [styles.touch, style], ...(!takesInput && { disabled: true }) });
  return cloneElement(icon, { tabIndex: -1, accessible: false, 'aria-hidden': true });
}

const styles = StyleSheet.create({ touch: { width: 44, height: 44, margin: 0 } });
