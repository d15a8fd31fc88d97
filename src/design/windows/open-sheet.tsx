import KitBottomSheet, {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
} from '@gorhom/bottom-sheet';
import { createContext, type RefObject, use, useEffect, useId, useRef, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useMessagesAtTop } from '@/core/alerts/message-room';
import { InputEnabled } from '@/design/buttons/input-enabled';
import { MAX_CONTENT_WIDTH } from '@/design/page/widths';
import { useTheme } from '@/design/theme/use-theme';
import type { BottomSheetProps } from './bottom-sheet';
import { DialogTitleId } from './dialog-title';
import { useCloseOnBack } from './use-close-on-back';
import { useFocusTrap } from './use-focus-trap';

/** The index of the open height in `snapPoints`. At index 0 the sheet is 1 point high: the user has dragged it down. */
const RAISED = 1;

/** The sheet itself, in its own module: the library and its animations load when the first sheet opens. */
export function OpenSheet(props: BottomSheetProps) {
  const {
    open = false,
    setOpen,
    snapPoint = '70%',
    contained = false,
    accessibilityLabel,
    style,
    children,
    ...rest
  } = props;
  const titleId = useId();
  const { colors } = useTheme();
  const { width, height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  // In a wide window, the sheet is above the app's column only.
  const marginHorizontal = contained ? 0 : Math.max(0, (width - MAX_CONTENT_WIDTH) / 2);
  const sheet = useRef<KitBottomSheet>(null);
  const content = useRef<View>(null);
  const wasRaised = useRef(false);
  const [isGone, setIsGone] = useState(false);
  const dismiss = () => setOpen(false);
  useMessagesAtTop(open);
  useCloseOnBack(open, dismiss);

  useEffect(() => {
    if (open) sheet.current?.snapToIndex(RAISED);
    else sheet.current?.close();
  }, [open]);

  const followHeight = (index: number) => {
    setIsGone(index < 0);
    if (index === RAISED) {
      wasRaised.current = true;
    } else if (index === 0 && wasRaised.current) {
      wasRaised.current = false;
      dismiss();
    }
  };

  return (
    <DismissContext value={open ? dismiss : null}>
      <KitBottomSheet
        index={open ? RAISED : -1}
        // Only the handle drags the sheet, so that lists in it can scroll.
        enableContentPanningGesture={false}
        // The library gives the sheet the role of a slider, which hides the content from screen readers.
        accessible={false}
        accessibilityRole={null}
        accessibilityLabel={null}
        {...rest}
        style={[{ marginHorizontal }, style]}
        ref={sheet}
        snapPoints={[1, snapPoint]}
        enableDynamicSizing={false}
        onChange={followHeight}
        backdropComponent={Backdrop}
        backgroundComponent={Background}
        handleComponent={Handle}
      >
        {/* The kit's own content view grows beyond the sheet, and a list in it would end below the screen. */}
        <View
          style={[
            styles.fill,
            // Until the library has measured the sheet, a list in it would take the height of all its rows.
            { backgroundColor: colors.surface, paddingBottom: contained ? 0 : bottom, maxHeight: height },
          ]}
        >
          {/* A closed sheet keeps its state, and is hidden from keys and screen readers. */}
          <View
            ref={content}
            role="dialog"
            aria-modal={open}
            aria-label={accessibilityLabel ?? undefined}
            aria-labelledby={titleId}
            tabIndex={-1}
            style={[styles.fill, !open && isGone && styles.gone]}
          >
            <DialogTitleId value={titleId}>
              <InputEnabled value={open}>{children}</InputEnabled>
            </DialogTitleId>
            {open ? <KeysInside view={content} onEscape={dismiss} /> : null}
          </View>
        </View>
      </KitBottomSheet>
    </DismissContext>
  );
}

/** Without it, the backdrop has no button. It stays mounted while the sheet is closed. */
const DismissContext = createContext<(() => void) | null>(null);

/** The library's backdrop with a real button, for keyboards and screen readers. */
function Backdrop(props: BottomSheetBackdropProps) {
  const dismiss = use(DismissContext);
  return (
    <BottomSheetBackdrop
      {...props}
      pressBehavior="none"
      accessible={false}
      accessibilityRole={null}
      accessibilityLabel={null}
    >
      {dismiss ? (
        <Pressable role="button" aria-label="Close" onPress={dismiss} style={StyleSheet.absoluteFill} />
      ) : null}
    </BottomSheetBackdrop>
  );
}

function Background({ style }: BottomSheetBackgroundProps) {
  const { colors, kelvaro } = useTheme();
  const radius = kelvaro.radius.bottomSheet;
  const look = { backgroundColor: colors.surface, borderTopLeftRadius: radius, borderTopRightRadius: radius };
  return <View style={[StyleSheet.absoluteFill, style, look]} />;
}

function Handle() {
  const { colors } = useTheme();
  return (
    <View style={styles.handle}>
      <View style={[styles.indicator, { backgroundColor: colors.onSurfaceVariant }]} />
    </View>
  );
}

/** Mounted while the sheet is open. In a browser, Tab stays in the sheet and Escape closes it. */
function KeysInside({ view, onEscape }: { view: RefObject<View | null>; onEscape: () => void }) {
  useFocusTrap(view, onEscape);
  return null;
}

const styles = StyleSheet.create({
  handle: { alignItems: 'center', paddingVertical: 16 },
  indicator: { width: 36, height: 4, borderRadius: 2 },
  fill: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 },
  gone: { display: 'none' },
});
