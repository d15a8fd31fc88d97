import { aliasDate } from '@/core/formats/dates';
import type { AuthSession } from '@/records/user';

/** A signed-in device as people know it. Backends differ in what they call the time it was last seen. */
export function describeSession({ id, device_info, ...session }: AuthSession) {
  const { device_name: name, device_model: model, location, user_agent } = device_info ?? {};
  const seen =
    session.last_seen_at ?? session.last_seen ?? session.last_activity ?? session.updated_at ?? session.created_at;
  return {
    id,
    title: name && model ? `${name} (${model})` : name || model || `Session #${id}`,
    place: location || user_agent || 'Unknown device',
    lastActive: seen ? aliasDate(seen, true) : 'Activity time unavailable',
    isCurrent: Boolean(session.is_current ?? session.current ?? session.is_current_session),
  };
}
