import KitBottomSheet, {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
  type BottomSheetProps as KitBottomSheetProps,
} from '@gorhom/bottom-sheet';
import { createContext, type ReactNode, type RefObject, use, useEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Portal } from 'react-native-paper';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/use-theme';
import { useFocusInside } from '@/design/use-focus-inside';
import { MAX_CONTENT_WIDTH } from '@/design/use-max-width';

type OwnProps = 'children' | 'snapPoints' | 'enableDynamicSizing' | 'onChange' | 'backdropComponent';

interface BottomSheetProps extends Omit<KitBottomSheetProps, OwnProps> {
  open?: boolean;
  /** Called with `false` when the user puts the sheet away. */
  setOpen: (open: boolean) => void;
  /** The height of the sheet: points, or a share of the room it has. */
  snapPoint?: number | `${number}%`;
  /** Draws the sheet where it is placed, not over the whole screen. */
  contained?: boolean;
  children?: ReactNode;
}

const RAISED = 1;

/** A sheet that rises from the bottom edge. The caller owns `open`; the sheet only asks to be closed. */
export function BottomSheet(props: BottomSheetProps) {
  const { open = false, contained = false } = props;
  // Nothing is built for a sheet that nobody has opened yet.
  const [needed, setNeeded] = useState(open);
  if (open && !needed) setNeeded(true);
  if (!needed) return null;
  return contained ? (
    <Sheet {...props} />
  ) : (
    <Portal>
      <Sheet {...props} />
    </Portal>
  );
}

function Sheet(props: BottomSheetProps) {
  const { open = false, setOpen, snapPoint = '70%', contained = false, style, children, ...rest } = props;
  const { colors } = useTheme();
  const { width } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  // Over a wide window the sheet stands above the app's column, not across the whole width.
  const marginHorizontal = contained ? 0 : Math.max(0, (width - MAX_CONTENT_WIDTH) / 2);
  const sheet = useRef<KitBottomSheet>(null);
  const content = useRef<View>(null);
  const raised = useRef(false);
  const [away, setAway] = useState(false);
  const dismiss = () => setOpen(false);

  useEffect(() => {
    if (open) sheet.current?.snapToIndex(RAISED);
    else sheet.current?.close();
  }, [open]);

  const settle = (index: number) => {
    setAway(index < 0);
    if (index > 0) {
      raised.current = true;
    } else if (index === 0 && raised.current) {
      raised.current = false;
      dismiss();
    }
  };

  return (
    <DismissContext value={dismiss}>
      <KitBottomSheet
        index={open ? RAISED : -1}
        // Only the handle drags the sheet, so that lists inside it scroll like any other.
        enableContentPanningGesture={false}
        // The kit presents the sheet and its parts as sliders, which hides the content from screen readers.
        accessible={false}
        accessibilityRole={null}
        accessibilityLabel={null}
        {...rest}
        style={[{ marginHorizontal }, style]}
        ref={sheet}
        snapPoints={[1, snapPoint]}
        enableDynamicSizing={false}
        onChange={settle}
        backdropComponent={Backdrop}
        backgroundComponent={Background}
        handleComponent={Handle}
      >
        {/* The kit's own content view grows beyond the sheet, and a list in it would end below the screen. */}
        <View style={[styles.fill, { backgroundColor: colors.surface, paddingBottom: contained ? 0 : bottom }]}>
          {/* What is put away keeps its state, but no key and no screen reader finds it. */}
          <View ref={content} role="dialog" tabIndex={-1} style={[styles.fill, !open && away && styles.away]}>
            {children}
            {open ? <KeysInside view={content} onEscape={dismiss} /> : null}
          </View>
        </View>
      </KitBottomSheet>
    </DismissContext>
  );
}

const DismissContext = createContext(() => {});

/** The kit's backdrop with a real button on it, for keys and screen readers. */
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
      <Pressable role="button" aria-label="Close" onPress={dismiss} style={StyleSheet.absoluteFill} />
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
      <View style={[styles.indicator, { backgroundColor: colors.textSecondary }]} />
    </View>
  );
}

/** Mounted while the sheet is open: in a browser the keys stay with the sheet, and Escape puts it away. */
function KeysInside({ view, onEscape }: { view: RefObject<View | null>; onEscape: () => void }) {
  useFocusInside(view, onEscape);
  return null;
}

const styles = StyleSheet.create({
  handle: { alignItems: 'center', paddingVertical: 16 },
  indicator: { width: 36, height: 4, borderRadius: 2 },
  fill: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 },
  away: { display: 'none' },
});
