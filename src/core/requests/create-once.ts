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
    let made = isOpen ? await find(input) : undefined;
    try {
      made ??= await create(input);
    } catch (error) {
      isOpen ||= isNoReply(error);
      // After an unanswered try a refusal may mean that this one has arrived at last, and is in the way.
      made = isOpen ? await find(input).catch(() => undefined) : undefined;
      if (!made) throw error;
    }
    isOpen = false;
    return made;
  };
}
