import dayjs from 'dayjs';
import { useSyncExternalStore } from 'react';
import { onActivityChange } from '@/device/app-activity';
import { aliasDate } from './formats/dates';

/** Calls when a minute begins, midnight among them, and when the phone may have slept through one. */
function onNewMinute(listener: () => void) {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    const untilNext = dayjs().endOf('minute').diff(dayjs()) + 1;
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
  useSyncExternalStore(onNewMinute, () => read(new Date()));

/** How long ago something was, for a page that may stay open. */
export const useAge = (time: Parameters<typeof aliasDate>[0] | null | undefined): string =>
  useClock(() => (time ? aliasDate(time, true) : ''));
