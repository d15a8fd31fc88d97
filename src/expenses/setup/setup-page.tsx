import type { ReactNode } from 'react';
import { Text } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { useEditor } from '@/pages/form-sheet';
import { ListPage, type ListQuery, type Search } from '@/pages/list-page';
import { SetupCard, type SetupRow } from './setup-card';
import { SetupForm, type SetupFormProps } from './setup-form';

type ExpenseSetupPageProps<Item extends { id: number }, Values extends object, Draft> = Omit<
  SetupFormProps<Item, Values, Draft>,
  'visible' | 'onClose' | 'item'
> & {
  title: string;
  /** Says what these records are for. */
  intro: string;
  /** Between the intro and the search. */
  cards?: ReactNode;
  list: ListQuery<Item>;
  search: Search<Item>;
  row: (item: Item) => SetupRow;
  empty: string;
  /** The button that opens an empty form. */
  add: string;
  /** The question before one is deleted. */
  deletion: string;
  remove: { mutateAsync: (id: number) => Promise<unknown> };
};

/** The list and the form for categories, vendors, budgets or recurring templates. */
export function ExpenseSetupPage<Item extends { id: number }, Values extends object, Draft>(
  props: ExpenseSetupPageProps<Item, Values, Draft>,
) {
  const { title, intro, cards, list, search, row, empty, add, deletion, remove, ...form } = props;
  const { opening, visible, item, open, close } = useEditor<Item>();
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
            ask={ask}
            onEdit={() => open(one)}
            remove={() => remove.mutateAsync(one.id)}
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
      <SetupForm<Item, Values, Draft> key={opening} {...form} visible={visible} onClose={close} item={item} />
    </>
  );
}

export type { FieldsProps } from './setup-form';
