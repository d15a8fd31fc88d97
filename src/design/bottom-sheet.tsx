import type { BottomSheetProps as KitBottomSheetProps } from '@gorhom/bottom-sheet';
import type { ReactNode } from 'react';
import { Portal } from 'react-native-paper';
import { OpenSheet } from './open-sheet';
import { useIsInView } from './use-is-in-view';
import { useOnceTrue } from './use-once-true';

type OwnProps = 'children' | 'snapPoints' | 'enableDynamicSizing' | 'onChange' | 'backdropComponent';

export interface BottomSheetProps extends Omit<KitBottomSheetProps, OwnProps> {
  open?: boolean;
  /** Called with `false` when the user puts the sheet away. */
  setOpen: (open: boolean) => void;
  /** The height of the sheet: points, or a share of the room it has. */
  snapPoint?: number | `${number}%`;
  /** Draws the sheet where it is placed, not over the whole screen. */
  contained?: boolean;
  children?: ReactNode;
}

/** A sheet that rises from the bottom edge. The caller owns `open`; the sheet only asks to be closed. */
export function BottomSheet(props: BottomSheetProps) {
  // Asked out here: what lies in the portal knows of no page.
  const isInView = useIsInView();
  if (!useOnceTrue(props.open)) return null;
  if (props.contained) return <OpenSheet {...props} />;
  return (
    <Portal>
      <OpenSheet {...props} open={props.open && isInView} />
    </Portal>
  );
}
