import { createContext, use, useContext, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { View, type ViewProps } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { createListeners } from '@/core/listeners';

/** A dialog or a sheet. Its buttons may be anywhere in the lower part of the window. */
const WHOLE_WINDOW = Number.POSITIVE_INFINITY;

/** Keeps track of the bars at the bottom of a window, so that messages don't cover their buttons. */
export function createMessageRoom() {
  const reserved = new Set<{ height: number }>();
  const { subscribe, tell } = createListeners();
  return {
    reserve(height: number) {
      const part = { height };
      reserved.add(part);
      tell();
      return () => {
        reserved.delete(part);
        tell();
      };
    },
    getReserved: () => [...reserved].reduce((sum, { height }) => sum + height, 0),
    subscribe,
  };
}

/** The nearest window; by default the app's own. */
export const MessageRoomContext = createContext(createMessageRoom());

/** Reserves space at the bottom of the window while the component is mounted. */
function useReservedSpace(height: number) {
  const room = use(MessageRoomContext);
  useLayoutEffect(() => (height > 0 ? room.reserve(height) : undefined), [room, height]);
}

/** While a dialog or a sheet is open, messages show at the top of the window. */
export const useMessagesAtTop = (isOpen: boolean) => useReservedSpace(isOpen ? WHOLE_WINDOW : 0);

/** Where the window shows its messages. */
export function useMessagePlace() {
  const room = use(MessageRoomContext);
  const reserved = useSyncExternalStore(room.subscribe, room.getReserved);
  return reserved === WHOLE_WINDOW ? { atTop: true, above: 0 } : { atTop: false, above: reserved };
}

interface BelowMessagesProps extends Omit<ViewProps, 'onLayout'> {
  /** A covered page takes no space. */
  isInView?: boolean;
}

/** Marks a bar at the bottom of a window, such as a footer or the tabs. Messages show above the bar. */
export function BelowMessages({ isInView = true, ...view }: BelowMessagesProps) {
  const [height, setHeight] = useState(0);
  // A footer at the window's edge includes the system's bar, whose height the messages add by themselves.
  const inset = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  useReservedSpace(isInView ? Math.max(0, height - inset) : 0);
  return <View {...view} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)} />;
}
