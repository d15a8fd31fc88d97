/*
 * Importing this module is enough: it extends the `dayjs` that its importers share.
 */
import dayjs from 'dayjs';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import relativeTime from 'dayjs/plugin/relativeTime';

// For `format('ll')` and `fromNow()`.
dayjs.extend(relativeTime);
dayjs.extend(localizedFormat);
