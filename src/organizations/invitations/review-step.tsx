import { capitalizeStr } from '@/core/formats/text';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { ValueRow } from '@/design/texts/value-row';
import { namesOf, roleHint } from './invitation-words';
import type { StepProps } from './step';

const namesOfChosen = <Item extends { id: number; name: string }>(items: Item[] | null | undefined, ids: number[]) =>
  namesOf(items?.filter(({ id }) => ids.includes(id)) ?? []);

/** Shows the whole invitation before it is sent. */
export function ReviewStep({ form, org, role, responsibilities }: StepProps) {
  const { email, stores, note, responsibility_ids } = form.values;
  return (
    <AppSurface gap={12}>
      <AppSectionHeader title="Review invitation" />
      <ValueRow label="Organization" value={org?.name || 'Current organization'} />
      <ValueRow label="Email" value={email.trim()} />
      <ValueRow label="Role" value={capitalizeStr(role)} detail={roleHint(role)} />
      <ValueRow label="Stores" value={role === 'partner' ? 'All stores' : namesOfChosen(org?.stores, stores)} />
      <ValueRow label="Responsibilities" value={namesOfChosen(responsibilities.data, responsibility_ids)} />
      {note.trim() ? <ValueRow label="Message" value={note.trim()} /> : null}
    </AppSurface>
  );
}
