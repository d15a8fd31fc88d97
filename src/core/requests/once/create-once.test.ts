import * as confirming from '@/core/alerts/confirm';
import { removeStorageByPattern } from '@/core/storage/storage';
import { ApiError, UnsentError } from '../api-error';
import { createOnce } from './create-once';
import { openTry, type Source } from './open-try';

const LOST = new ApiError('Network error.');

type Expense = { id: number; title: string };
type Loss = 'none' | 'answer' | 'request' | 'answer and the look';

const asked = jest.spyOn(confirming, 'confirm');
beforeEach(async () => {
  asked.mockReset();
  await removeStorageByPattern('*');
});

/** A backend that makes what it is asked for, on a line that loses some of the answers. */
function setUp(losses: Loss[], there: Expense[] = []) {
  const made = [...there];
  let isCut = false;
  const find = async (title: string) => {
    if (isCut) throw LOST;
    return made.filter((known) => known.title === title);
  };
  const form = { form: `expense ${Math.random()}`, entered: {} };
  type Rest = Partial<Source> & { change?: (made: Expense) => Promise<Expense> };
  const save = (title: string, rest: Rest = {}) =>
    createOnce<Expense>({
      what: title,
      ...form,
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
  await save('Rent', { form: 'another form' });
  await expect(save('Fuel')).resolves.toEqual(made[0]);
  expect(made).toHaveLength(2);
});

test('what was changed after a lost answer is no second record', async () => {
  const change = async (expense: Expense) => Object.assign(expense, { title: 'Diesel' });
  const first = setUp(['answer and the look']);
  await expect(first.save('Fuel')).rejects.toBe(LOST);
  first.setCut(false);
  await first.save('Diesel', { change });
  expect(first.made).toEqual([{ id: 1, title: 'Diesel' }]);

  const second = setUp(['answer and the look']);
  await expect(second.save('Fuel')).rejects.toBe(LOST);
  second.setCut(false);
  await expect(second.save('Diesel')).rejects.toThrow('as it was before your last changes');
  expect(second.made).toEqual([{ id: 1, title: 'Fuel' }]);
});

test.each(['Diesel', 'Petrol'])(
  'where the answer to a change was lost too, %s makes no second record',
  async (next) => {
    const { made, save, setCut } = setUp(['answer and the look']);
    const losses = [true];
    const change = async (expense: Expense) => {
      Object.assign(made[0] ?? {}, { title: wanted });
      if (losses.pop()) throw LOST;
      return expense;
    };
    let wanted = 'Diesel';
    await expect(save('Fuel')).rejects.toBe(LOST);
    setCut(false);
    await expect(save(wanted, { change })).rejects.toBe(LOST);
    wanted = next;
    await save(next, { change });
    expect(made).toEqual([{ id: 1, title: next }]);
  },
);

test('a first try that arrives late is not in the way of the second', async () => {
  const made: Expense[] = [];
  const entered = {};
  const create = jest
    .fn()
    .mockRejectedValueOnce(LOST)
    .mockImplementationOnce(async () => {
      made.push({ id: 1, title: 'Ikeja' });
      throw new ApiError('This handle is already taken.', { status: 400 });
    });
  const save = () => createOnce({ what: 'Ikeja', form: 'store', entered, create, find: async () => made });
  await expect(save()).rejects.toBe(LOST);
  await expect(save()).resolves.toEqual({ id: 1, title: 'Ikeja' });
});

test('without a line nothing is sent, and that is said', async () => {
  const { made, save, setCut } = setUp([]);
  setCut(true);
  await expect(save('Fuel')).rejects.toBeInstanceOf(UnsentError);
  expect(made).toEqual([]);
});

test.each([
  ['was made: it is asked about', 'answer and the look', true, 'The last one was saved'],
  ['was never made: nothing is asked', 'request', false, undefined],
] as const)('a form opened again sends something else, and the first %s', async (_, loss, isMade, title) => {
  const { made, save, setCut } = setUp([loss]);
  await expect(save('40 shirts')).rejects.toBe(LOST);
  setCut(false);
  const again = { entered: {}, change: jest.fn() };
  asked.mockResolvedValueOnce(false);
  const second = save('45 shirts', again);
  if (isMade) await expect(second).rejects.toThrow('Nothing was sent');
  else await second;
  expect(asked.mock.calls[0]?.[0].title).toBe(title);
  expect(made.map(({ title }) => title)).toEqual([isMade ? '40 shirts' : '45 shirts']);
  asked.mockReset().mockResolvedValueOnce(true);
  if (isMade) await save('45 shirts', again);
  expect(made).toHaveLength(isMade ? 2 : 1);
  expect(again.change).not.toHaveBeenCalled();
});

test('after a restart the form is known by its name, and what it sent is asked about', async () => {
  await openTry({ what: '40 shirts', form: 'delivery of variant 12', entered: {} }).hold('key');
  const { made, save } = setUp([]);
  await save('45 caps', { form: 'delivery of variant 13' });
  asked.mockResolvedValueOnce(false);
  await expect(save('45 shirts', { form: 'delivery of variant 12' })).rejects.toThrow('Nothing was sent');
  expect(asked).toHaveBeenCalledTimes(1);
  expect(made).toHaveLength(1);
});
