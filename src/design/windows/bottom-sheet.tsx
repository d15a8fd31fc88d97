import type { BottomSheetProps as KitBottomSheetProps } from '@gorhom/bottom-sheet';
import type { ReactNode } from 'react';
import { Portal } from 'react-native-paper';
import { useOnceTrue } from '@/core/use-once-true';
import { useIsInView } from '@/design/page/use-is-in-view';
import { OpenSheet } from './open-sheet';

type OwnProps = 'children' | 'snapPoints' | 'enableDynamicSizing' | 'onChange' | 'backdropComponent';

export interface BottomSheetProps extends Omit<KitBottomSheetProps, OwnProps> {
  open?: boolean;
  /** Called with `false` when the user closes the sheet. */
  setOpen: (open: boolean) => void;
  /** The height of the sheet in points, or as a share of the available space. */
  snapPoint?: number | `${number}%`;
  /** Renders the sheet inside its parent instead of above the whole screen. */
  contained?: boolean;
  children?: ReactNode;
}

/** A sheet over the lower part of the page. The caller controls `open`. A `Sheet` covers the whole page. */
export function BottomSheet(props: BottomSheetProps) {
  // Read here, since the content of a portal has no access to the page's contexts.
  const isInView = useIsInView();
  if (!useOnceTrue(props.open)) return null;
  if (props.contained) return <OpenSheet {...props} />;
  return (
    <Portal>
      <OpenSheet {...props} open={props.open && isInView} />
    </Portal>
  );
}
