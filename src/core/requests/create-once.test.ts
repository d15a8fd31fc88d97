import { ApiError } from './api-error';
import { createOnce } from './create-once';

const LOST = new ApiError('Network error.');

/** A backend that makes what it is asked for, on a line that loses some of the answers. */
function setUp(...losses: ('none' | 'answer' | 'answer and the look')[]) {
  const made: string[] = [];
  let isCut = false;
  const save = createOnce({
    create: async (name: string) => {
      const loss = losses.shift() ?? 'none';
      made.push(name);
      isCut = loss === 'answer and the look';
      if (loss !== 'none') throw LOST;
      return name;
    },
    find: async (name) => {
      if (isCut) throw LOST;
      return made.find((known) => known === name);
    },
  });
  return { made, save, reconnect: () => (isCut = false) };
}

test('a lost answer does not make a second record', async () => {
  const { made, save } = setUp('answer');
  await expect(save('Ikeja')).resolves.toBe('Ikeja');
  expect(made).toEqual(['Ikeja']);
});

test('while nobody could look, the next try looks first', async () => {
  const { made, save, reconnect } = setUp('answer and the look');
  await expect(save('Ikeja')).rejects.toBe(LOST);
  await expect(save('Ikeja')).rejects.toBe(LOST);
  reconnect();
  await expect(save('Ikeja')).resolves.toBe('Ikeja');
  expect(made).toEqual(['Ikeja']);
});

test('a first try that arrives late is not in the way of the second', async () => {
  const made: string[] = [];
  const create = jest
    .fn()
    .mockRejectedValueOnce(LOST)
    .mockImplementationOnce(async (name: string) => {
      made.push(name);
      throw new ApiError('This handle is already taken.', { status: 400 });
    });
  const save = createOnce({ create, find: async (name: string) => made.find((known) => known === name) });
  await expect(save('ikeja')).rejects.toBe(LOST);
  await expect(save('ikeja')).resolves.toBe('ikeja');
});
