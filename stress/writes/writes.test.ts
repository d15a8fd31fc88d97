import { business } from './business';
import { expenses } from './expenses';
import { help } from './help';
import { joining } from './joining';
import { money } from './money';
import { conditionsOf, play } from './play';
import { products } from './products';
import { sales } from './sales';
import { selling } from './selling';
import { staff } from './staff';
import { suppliers } from './suppliers';

// Lists whose rows can be moved need the whole of it.
jest.mock('react-native-reanimated/mock', () => jest.requireActual('react-native-reanimated'));

// The phone that the tests play has no place for picked files, and no tools to make them smaller.
URL.createObjectURL = () => 'blob:picture';
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => undefined));

const areas = { expenses, staff, help, suppliers, products, business, money, joining, selling, sales };
const isWhole = process.env.STRESS !== undefined;

describe.each(Object.entries(areas))('%s', (area, writes) => {
  const number = Object.keys(areas).indexOf(area);
  // `npm test` plays the first write of each area only, each under another condition, those of new records first.
  const played = isWhole ? writes : writes.slice(0, 1);
  describe.each(played)('$name', (write) => {
    const all = conditionsOf(write);
    test.each(isWhole ? all : all.slice(number - 3).slice(0, 1))('%s', (condition) => play(write, condition));
  });
});
