import { StyleSheet, View } from 'react-native';
import { Portal } from 'react-native-paper';
import { useHoldTrue } from '@/core/use-hold-true';
import { useIsInView, useJustOpened } from './use-just-opened';

/** Takes every tap on what lies beneath it. */
export const ClearLayer = ({ testID }: { testID?: string }) => (
  <View collapsable={false} testID={testID} style={styles.layer} />
);

type Moment = { lingerMs?: number };

/** Over a page or a window that has just come into view: takes the second half of the double tap that opened it. */
export const FirstMoment = (moment: Moment) => (useIsInView() ? <MomentInView {...moment} /> : null);

// By itself: the pages beneath need not look at each change of the address.
const MomentInView = ({ lingerMs }: Moment) =>
  useJustOpened(true, lingerMs) ? <ClearLayer testID="first-moment" /> : null;

/** Beside a window: once it has closed, the second half of a double tap must not press whatever lay beneath it. */
export function LastMoment({ isOpen }: { isOpen: boolean }) {
  const lingers = useHoldTrue(isOpen);
  return lingers && !isOpen ? (
    <Portal>
      <ClearLayer />
    </Portal>
  ) : null;
}

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, pointerEvents: 'auto' } });
