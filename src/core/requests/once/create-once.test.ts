import { removeStorageByPattern } from '@/core/storage/storage';
import { ApiError, UnsentError } from './api-error';
import { createOnce } from './create-once';

const LOST = new ApiError('Network error.');

type Expense = { id: number; title: string };
type Loss = 'none' | 'answer' | 'request' | 'answer and the look';

beforeEach(() => removeStorageByPattern('*'));

/** A backend that makes what it is asked for, on a line that loses some of the answers. */
function setUp(losses: Loss[], there: Expense[] = []) {
  const made = [...there];
  let isCut = false;
  const find = async (title: string) => {
    if (isCut) throw LOST;
    return made.filter((known) => known.title === title);
  };
  const save = (title: string, rest: { entered?: object; change?: (made: Expense) => Promise<Expense> } = {}) =>
    createOnce<Expense>({
      what: title,
      create: async () => {
        const loss = losses.shift() ?? 'none';
        const expense = { id: made.length + 1, title };
        if (loss !== 'request') made.push(expense);
        isCut = loss === 'answer and the look';
        if (loss !== 'none') throw LOST;
        return expense;
      },
      find: () => find(title),
      ...rest,
    });
  const setCut = (value: boolean) => {
    isCut = value;
  };
  return { made, save, setCut };
}

test('a lost answer does not make a second record, and an equal one from before does not pass for it', async () => {
  const fuel = { id: 1, title: 'Fuel' };
  const { made, save } = setUp(['answer', 'request'], [fuel]);
  await expect(save('Fuel')).resolves.toEqual({ id: 2, title: 'Fuel' });
  await expect(save('Fuel')).rejects.toBe(LOST);
  expect(made).toHaveLength(2);
  await expect(save('Fuel')).resolves.toEqual({ id: 3, title: 'Fuel' });
});

test('while nobody could look, the next try looks first, whatever was saved in between', async () => {
  const { made, save, setCut } = setUp(['answer and the look']);
  await expect(save('Fuel')).rejects.toBe(LOST);
  await expect(save('Fuel')).rejects.toBe(LOST);
  setCut(false);
  await save('Rent');
  await expect(save('Fuel')).resolves.toEqual(made[0]);
  expect(made).toHaveLength(2);
});

test('what was changed after a lost answer is no second record', async () => {
  const entered = {};
  const change = async (expense: Expense) => Object.assign(expense, { title: 'Diesel' });
  const first = setUp(['answer and the look']);
  await expect(first.save('Fuel', { entered })).rejects.toBe(LOST);
  first.setCut(false);
  await first.save('Diesel', { entered, change });
  expect(first.made).toEqual([{ id: 1, title: 'Diesel' }]);

  const second = setUp(['answer and the look']);
  await expect(second.save('Fuel', { entered })).rejects.toBe(LOST);
  second.setCut(false);
  await expect(second.save('Diesel', { entered })).rejects.toThrow('as it was before your last changes');
  expect(second.made).toEqual([{ id: 1, title: 'Fuel' }]);
});

test('a first try that arrives late is not in the way of the second', async () => {
  const made: Expense[] = [];
  const create = jest
    .fn()
    .mockRejectedValueOnce(LOST)
    .mockImplementationOnce(async () => {
      made.push({ id: 1, title: 'Ikeja' });
      throw new ApiError('This handle is already taken.', { status: 400 });
    });
  const save = () => createOnce({ what: 'Ikeja', create, find: async () => made });
  await expect(save()).rejects.toBe(LOST);
  await expect(save()).resolves.toEqual({ id: 1, title: 'Ikeja' });
});

test('without a line nothing is sent, and that is said', async () => {
  const { made, save, setCut } = setUp([]);
  setCut(true);
  await expect(save('Fuel')).rejects.toBeInstanceOf(UnsentError);
  expect(made).toEqual([]);
});
