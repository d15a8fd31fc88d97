import type { ReactNode } from 'react';
import { Text } from 'react-native-paper';
import { isSame } from '@/core/formats/lists';
import type { Words } from '@/core/formats/text';
import { AppButton } from '@/design/button';
import { PageFooter } from '@/design/page-footer';
import { deleteAsSeen } from '@/old/decide-as-seen';
import { useReadingMoment } from '@/old/use-reading-moment';
import { useEditor } from '@/pages/form-sheet';
import { itemsOf } from '@/pages/list-items';
import { ListPage, type ListQuery, type Search } from '@/pages/list-page';
import { SetupCard, type SetupRow } from './setup-card';
import { SetupForm, type SetupFormProps } from './setup-form';

type SetupPageProps<Item extends { id: number }, Values extends object, Draft> = Omit<
  SetupFormProps<Item, Values, Draft>,
  'visible' | 'onClose' | 'item' | 'latestOf' | 'say'
> & {
  title: string;
  /** What these records are for. */
  intro: string;
  /** Between that and the search. */
  cards?: ReactNode;
  list: ListQuery<Item>;
  search: Search<Item>;
  row: (item: Item) => SetupRow;
  /** What tells two of them apart and isn't in their rows. */
  more?: (item: Item) => Words;
  empty: string;
  /** Opens the form for a new one. */
  add: string;
  /** Asked before one is deleted. */
  deletion: string;
  remove: { mutateAsync: (id: number) => Promise<unknown> };
};

/** One kind of records that expenses refer to: its list, and the form that makes and changes them. */
export function SetupPage<Item extends { id: number }, Values extends object, Draft>(
  props: SetupPageProps<Item, Values, Draft>,
) {
  const { title, intro, cards, list, search, row, more, empty, add, deletion, remove, ...form } = props;
  const { opening, visible, item, open, close } = useEditor<Item>();
  const { listAll, valuesOf } = form;
  useReadingMoment(visible ? undefined : itemsOf(list.data));
  const latestOf = async (seen: Item) => {
    const now = (await listAll()).find(({ id }) => id === seen.id);
    if (!isSame(now, seen)) void list.refetch();
    return now;
  };
  const removeAsSeen = (seen: Item) =>
    deleteAsSeen({ read: () => latestOf(seen), isAsSeen: (now) => isSame(valuesOf(now), valuesOf(seen)) }, () =>
      remove.mutateAsync(seen.id),
    );
  const ask = { title: `Delete ${form.noun}`, message: deletion, confirmLabel: 'Delete', destructive: true };

  return (
    <>
      <ListPage
        title={title}
        header={{ hideCart: true }}
        list={list}
        intro={
          <>
            <Text variant="bodyMedium">{intro}</Text>
            {cards}
          </>
        }
        search={{ ...search, inIntro: true, isRounded: true }}
        row={(one) => (
          <SetupCard
            key={one.id}
            {...row(one)}
            of={`${form.noun} ${one.id}`}
            ask={ask}
            onEdit={() => open(one)}
            remove={() => removeAsSeen(one)}
          />
        )}
        empty={{ title: empty }}
        footer={
          <PageFooter>
            <AppButton size="lg" mode="tonal" icon="plus" onPress={() => open()}>
              {add}
            </AppButton>
          </PageFooter>
        }
      />
      <SetupForm<Item, Values, Draft>
        key={opening}
        {...form}
        latestOf={latestOf}
        say={(one) => [row(one).title, ...row(one).lines, ...(more?.(one) ?? [])]}
        visible={visible}
        onClose={close}
        item={item}
      />
    </>
  );
}

export type { FieldsProps } from './setup-form';
