import { isNoReply } from './api-error';

type Creation<Input, Made> = {
  create: (input: Input) => Promise<Made>;
  /** Looks whether it is there already: made by a call whose answer got lost. */
  find: (input: Input) => Promise<Made | undefined>;
};

/**
 * For records that the backend would gladly make twice. Where no answer came, it is looked whether it was made after
 * all, and as long as that could not be seen, the next try looks first.
 */
export function createOnce<Input, Made>({ create, find }: Creation<Input, Made>) {
  let isOpen = false;
  return async (input: Input): Promise<Made> => {
    const known = isOpen ? await find(input) : undefined;
    isOpen = false;
    if (known) return known;
    try {
      return await create(input);
    } catch (error) {
      if (!isNoReply(error)) throw error;
      isOpen = true;
      const made = await find(input).catch(() => undefined);
      if (!made) throw error;
      isOpen = false;
      return made;
    }
  };
}
