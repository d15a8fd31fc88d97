import { createOnce } from './create-once';

/**
 * For a form that makes a record: the first save makes it, and the later ones change it, also when the answer to the
 * first was lost.
 */
export function saveAsOne<Input extends { id?: number }, Made extends { id: number }>(
  save: (draft: Input) => Promise<Made>,
  find: (draft: Input) => Promise<Made | undefined>,
) {
  let id: number | undefined;
  const create = createOnce<Input, Made>({
    create: save,
    find: async (draft) => {
      const made = await find(draft);
      return made && save({ ...draft, id: made.id });
    },
  });
  return async (draft: Input): Promise<Made> => {
    const made = await (id ? save({ ...draft, id }) : create(draft));
    id = made.id;
    return made;
  };
}
