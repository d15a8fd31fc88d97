import dayjs from 'dayjs';
import { useSyncExternalStore } from 'react';
import { onActivityChange } from '@/device/app-activity';
import { aliasDate } from './formats/dates';

/** Calls the listener at the start of each minute, and when the app comes to the front. */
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

/** A value that depends on the time, such as today's date. It stays correct on a page that is open over night. */
export const useClock = <Value extends string>(read: (now: Date) => Value): Value =>
  useSyncExternalStore(onNewMinute, () => read(new Date()));

/** How long ago something happened. The text changes while the page is open. */
export const useAge = (time: Parameters<typeof aliasDate>[0] | null | undefined): string =>
  useClock(() => (time ? aliasDate(time, true) : ''));
