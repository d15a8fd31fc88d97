import { type ReactNode, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { Glyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';

interface AccordionProps {
  /** Also the chevron's label for screen readers. */
  title?: string;
  description?: string;
  /** Replaces the title and the description. */
  headerContent?: ReactNode;
  left?: ReactNode;
  right?: ReactNode;
  /** Rendered while the panel is open. */
  children?: ReactNode;
  /** Whether the panel is open. Without it, the panel has its own state. */
  expanded?: boolean;
  defaultExpanded?: boolean;
  /** Called with the new state when the user opens or closes the panel. */
  onToggle?: (expanded: boolean) => void;
  /** Called instead of opening the panel. Only the chevron opens it then. */
  onPressHeader?: () => void;
  containerStyle?: StyleProp<ViewStyle>;
  headerStyle?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
}

/** A panel that opens beneath its header. */
export function Accordion(props: AccordionProps) {
  const { title = '', description, headerContent, left, right, children, expanded, defaultExpanded = false } = props;
  const { colors } = useTheme();
  const [isOwnOpen, setIsOwnOpen] = useState(defaultExpanded);
  const isOpen = expanded ?? isOwnOpen;
  const toggle = () => {
    setIsOwnOpen(!isOpen);
    props.onToggle?.(!isOpen);
  };

  const pressHeader = props.onPressHeader ?? toggle;
  // If the header has no other button, the whole row is one.
  const isOneButton = !right && !props.onPressHeader;
  const chevron = <Glyph name={isOpen ? 'chevron-up' : 'chevron-down'} size={24} color={colors.onSurfaceVariant} />;

  return (
    <View style={[{ backgroundColor: colors.surface }, props.containerStyle]}>
      <View style={[styles.header, props.headerStyle]}>
        {left}
        <Touchable aria-expanded={isOpen} onPress={pressHeader} style={styles.button}>
          <View style={styles.content}>
            {headerContent ?? (
              <>
                {title ? <Text variant="titleMedium">{title}</Text> : null}
                {description ? (
                  <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
                    {description}
                  </Text>
                ) : null}
              </>
            )}
          </View>
          {isOneButton ? <View style={styles.chevron}>{chevron}</View> : null}
        </Touchable>
        {/* A tap beside the buttons in here counts for the header. Keys and screen readers use the header itself. */}
        {right ? (
          <Pressable accessible={false} tabIndex={-1} onPress={pressHeader} style={styles.right}>
            {right}
          </Pressable>
        ) : null}
        {isOneButton ? null : (
          <Touchable
            aria-label={`${isOpen ? 'Collapse' : 'Expand'} ${title}`.trim()}
            onPress={toggle}
            style={styles.chevron}
          >
            {chevron}
          </Touchable>
        )}
      </View>
      {isOpen ? <View style={props.contentStyle}>{children}</View> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  button: { flex: 1, minWidth: 0, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  content: { flex: 1, minWidth: 0 },
  right: { minHeight: 44, justifyContent: 'center' },
  chevron: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});
