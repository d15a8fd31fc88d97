import { underDays } from './day-headings';

test('a row is listed under its local date in every time zone', () => {
  const at = (day: number, ...time: number[]) => new Date(2026, 4, day, ...time).toISOString();
  const rows = [at(9, 0, 1), at(9, 23, 59), '2026-05-08', at(7, 23, 59)].map((time, id) => ({ id, time }));
  const shown = underDays(rows, ({ time }) => time).map((row) => ('title' in row ? row.title : row.id));
  expect(shown).toEqual(['Sat, May 9, 2026', 0, 1, 'Fri, May 8, 2026', 2, 'Thu, May 7, 2026', 3]);
  const months = underDays([...rows, { id: 4, time: '2026-04-30' }], ({ time }) => time, true);
  expect(months.map(({ id }) => id)).toEqual(['2026-05', 0, 1, 2, 3, '2026-04', 4]);
});
