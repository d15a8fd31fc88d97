import type { AttendanceFix } from '@/records/attendance';
import { dayIn } from '../core/days';
import type { StoreRow } from '../stores/rows';

const earthRadiusM = 6_371_000;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

function metresBetween(lat: number, lng: number, otherLat: number, otherLng: number): number {
  const height = Math.sin(radians(otherLat - lat) / 2) ** 2;
  const width = Math.sin(radians(otherLng - lng) / 2) ** 2;
  const chord = height + Math.cos(radians(lat)) * Math.cos(radians(otherLat)) * width;
  return 2 * earthRadiusM * Math.asin(Math.sqrt(chord));
}

const inWords = (metres: number) => (metres < 1000 ? `${Math.round(metres)} m` : `${(metres / 1000).toFixed(1)} km`);

/** The distance from the store, and why this position is refused. A store without a position accepts all. */
export function checkPosition({ latitude, longitude, geofence_radius_m }: StoreRow, fix: AttendanceFix) {
  const hasPosition = latitude !== null && longitude !== null;
  const distance = hasPosition ? metresBetween(latitude, longitude, fix.lat, fix.lng) : null;
  const isAway = distance !== null && distance > geofence_radius_m;
  const where = isAway ? `${inWords(distance)} away from the store` : '';
  return { distance, objection: fix.mock_location_flag ? 'at a position that an app made up' : where };
}

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3));

export function minuteOfDay(timezone: string, moment: string | number): number {
  const clock = { timeZone: timezone, hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;
  return minutesOf(new Date(moment).toLocaleTimeString('en-GB', clock));
}

/** A member may clock in some minutes after the store opens, as its settings say. */
export function isLate({ timezone, weekly_hours, clock_in_grace_minutes }: StoreRow, moment: string): boolean {
  const weekday = new Date(dayIn(timezone, moment)).toLocaleDateString('en', { weekday: 'long', timeZone: 'UTC' });
  const hours = weekly_hours[weekday.toLowerCase()] as { open?: string } | undefined;
  return minuteOfDay(timezone, moment) > minutesOf(hours?.open ?? '08:00') + clock_in_grace_minutes;
}
