import { Children, Fragment, isValidElement, type ReactNode, useId, useState } from 'react';
import { Modal, type ModalProps, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { Portal } from 'react-native-paper';
import { initialWindowMetrics, SafeAreaProvider, useSafeAreaInsets } from 'react-native-safe-area-context';
import { AlertOutlet } from '@/core/alerts/alert-host';
import { useOnceTrue } from '@/core/use-once-true';
import { InputEnabled } from '@/design/buttons/input-enabled';
import { BelowStatusBar } from '@/design/page/below-status-bar';
import { KeyboardAwareView } from '@/design/page/keyboard-aware-view';
import { useIsInView } from '@/design/page/use-is-in-view';
import { MAX_CONTENT_WIDTH } from '@/design/page/widths';
import { useTheme } from '@/design/theme/use-theme';
import { DialogTitleId } from './dialog-title';
import { FrozenWhenClosed } from './frozen-when-closed';
import { OpenInWindowContext } from './use-close-on-back';

type Edge = 'top' | 'bottom' | 'left' | 'right';

type KeyboardAwareModalProps = ModalProps & {
  children?: ReactNode;
  safeArea?: boolean;
  safeAreaEdges?: Edge[];
  containerStyle?: StyleProp<ViewStyle>;
  offsetTab?: boolean;
};

/** A window above the app. Its fields stay above the keyboard. */
export function KeyboardAwareModal({
  children,
  safeArea,
  safeAreaEdges,
  containerStyle,
  offsetTab,
  ...modalProps
}: KeyboardAwareModalProps) {
  const { colors, animation } = useTheme();
  const { visible = true } = modalProps;
  const hasOpened = useOnceTrue(visible);
  // Hidden while another page is open above its own, such as one of a tapped notification or the unlock page.
  const isInView = useIsInView();
  const titleId = useId();
  const [openInWindow] = useState(() => new Set<() => void>());
  const animationType = animation.scale === 0 ? 'none' : modalProps.animationType;

  const leave: ModalProps['onRequestClose'] = (event) => {
    const closeLast = [...openInWindow].at(-1);
    if (closeLast) closeLast();
    else modalProps.onRequestClose?.(event);
  };

  if (!hasOpened) return null;
  return (
    <OpenInWindowContext value={openInWindow}>
      <Modal
        aria-labelledby={titleId}
        {...modalProps}
        visible={visible && isInView}
        animationType={animationType}
        onRequestClose={leave}
      >
        {/* The window reaches beneath the system's bars, also over a page that doesn't. */}
        <SafeAreaProvider initialMetrics={initialWindowMetrics}>
          {/* Android sends gestures to the root of their window. Without one, no bottom sheet here can be dragged. */}
          <GestureHandlerRootView style={[styles.fill, { backgroundColor: colors.background }]}>
            <AlertOutlet>
              <BelowStatusBar>
                {/* Shows the dialogs and menus of this window. The app's own host is beneath the window. */}
                <Portal.Host>
                  <KeyboardAwareView offsetTab={offsetTab} style={styles.column}>
                    <Content safeArea={safeArea} safeAreaEdges={safeAreaEdges} containerStyle={containerStyle}>
                      {/* While the window closes, it takes no presses. */}
                      <InputEnabled value={visible}>
                        <DialogTitleId value={titleId}>
                          <FrozenWhenClosed isOpen={visible}>{children}</FrozenWhenClosed>
                        </DialogTitleId>
                      </InputEnabled>
                    </Content>
                  </KeyboardAwareView>
                </Portal.Host>
              </BelowStatusBar>
            </AlertOutlet>
          </GestureHandlerRootView>
        </SafeAreaProvider>
      </Modal>
    </OpenInWindowContext>
  );
}

type ContentProps = Pick<KeyboardAwareModalProps, 'children' | 'safeArea' | 'safeAreaEdges' | 'containerStyle'>;

function Content({ children, safeArea, safeAreaEdges = ['top', 'bottom'], containerStyle }: ContentProps) {
  const insets = useSafeAreaInsets();
  const padding = safeArea ? safePadding(safeAreaEdges, insets, ownPadding(children, containerStyle)) : null;
  return <View style={[styles.fill, containerStyle, padding]}>{children}</View>;
}

const PADDINGS = { top: 'paddingTop', bottom: 'paddingBottom', left: 'paddingLeft', right: 'paddingRight' } as const;

type Sides = Record<Edge, number>;

/** The container's padding, to which the insets are added. With several children it is 0: the insets replace it. */
function ownPadding(children: ReactNode, containerStyle: StyleProp<ViewStyle>): Sides {
  const single = Children.count(children) === 1 && isValidElement(children) && children.type !== Fragment;
  const style = (single && StyleSheet.flatten(containerStyle)) || {};
  const points = (...values: unknown[]) => values.find((value): value is number => typeof value === 'number') ?? 0;
  return {
    top: points(style.paddingTop, style.paddingVertical, style.padding),
    bottom: points(style.paddingBottom, style.paddingVertical, style.padding),
    left: points(style.paddingLeft, style.paddingHorizontal, style.padding),
    right: points(style.paddingRight, style.paddingHorizontal, style.padding),
  };
}

function safePadding(edges: Edge[], insets: Sides, own: Sides): ViewStyle {
  return Object.fromEntries(edges.map((edge) => [PADDINGS[edge], insets[edge] + own[edge]]));
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  column: { width: '100%', maxWidth: MAX_CONTENT_WIDTH, alignSelf: 'center' },
});
