import dayjs from 'dayjs';
import { useSyncExternalStore } from 'react';
import { onActivityChange } from '@/device/app-activity';

/** Calls when an hour begins, midnight among them, and when the phone may have slept through one. */
function onNewHour(listener: () => void) {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    const untilNext = dayjs().endOf('hour').diff(dayjs()) + 1;
    timer = setTimeout(() => {
      listener();
      wait();
    }, untilNext);
  };
  wait();
  const stopListening = onActivityChange(listener);
  return () => {
    clearTimeout(timer);
    stopListening();
  };
}

/** What the clock says, such as the day. A page that stays open over night shows the new one in the morning. */
export const useClock = <Value extends string>(read: (now: Date) => Value): Value =>
  useSyncExternalStore(onNewHour, () => read(new Date()));
