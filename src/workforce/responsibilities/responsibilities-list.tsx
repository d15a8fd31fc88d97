import { AppSurface } from '@/design/cards/surface';
import { StateView } from '@/design/states/state-view';
import { AppSectionHeader } from '@/design/texts/section-header';
import type { MemberResponsibility } from '@/records/organization';
import { CheckMarkList } from './checked-list';

export const NO_RESPONSIBILITIES = 'No responsibilities have been assigned yet.';
export const RESPONSIBILITIES_ICON = 'clipboard-check-outline';

/** The name is in the entry or in its nested `responsibility`. */
export const responsibilityName = ({ name, responsibility }: MemberResponsibility) =>
  name || responsibility?.name || 'Responsibility';

/** The id of the responsibility, else of the entry that assigns it to a member. */
export const responsibilityId = ({ id, responsibility_id, responsibility }: MemberResponsibility) =>
  responsibility_id || responsibility?.id || id;

type ResponsibilitiesListProps = { items?: MemberResponsibility[] | null; title?: string };

/** A list of responsibilities with a heading. */
export function ResponsibilitiesList({ items, title = 'Responsibilities' }: ResponsibilitiesListProps) {
  if (!items?.length) {
    return (
      <StateView
        contained
        compact
        tone="neutral"
        title={title}
        description={NO_RESPONSIBILITIES}
        icon={RESPONSIBILITIES_ICON}
      />
    );
  }
  return (
    <AppSurface gap={12}>
      <AppSectionHeader compact title={title} icon={RESPONSIBILITIES_ICON} />
      <CheckMarkList lines={items.map((item) => ({ id: responsibilityId(item), text: responsibilityName(item) }))} />
    </AppSurface>
  );
}
