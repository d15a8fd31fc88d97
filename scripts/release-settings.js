const NEEDED = ['EXPO_PUBLIC_API_URL', 'EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY'];
const FOR_NOTIFICATIONS = ['GOOGLE_SERVICES_FILE', 'PUSH_PROJECT_ID'];

const missing = (names) => names.filter((name) => !process.env[name]).join(' and ');

/** Says which setting a release lacks. Undefined if it can be built. */
exports.releaseProblem = (isForPhones) => {
  const needed = missing(NEEDED);
  if (needed) return `A release needs ${needed}. For development, use npm start.`;
  // Android blocks all unencrypted calls of a release.
  const isUnencrypted = isForPhones && !process.env.EXPO_PUBLIC_API_URL.startsWith('https://');
  if (isUnencrypted) return 'A release for Android needs an EXPO_PUBLIC_API_URL that begins with https://.';
  const forNotifications = isForPhones && process.env.PUSH_NOTIFICATIONS !== 'none' && missing(FOR_NOTIFICATIONS);
  if (!forNotifications) return undefined;
  return `Notifications need ${forNotifications}. For a release without them, set PUSH_NOTIFICATIONS=none.`;
};
