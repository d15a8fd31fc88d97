/*
 * Describes two writes made while selling one product as a cashier: the sale itself and a customer
 * added on the way. Both open the same product and share beginSale, then part at the customer
 * step.
 */
import { ProductSaleDetailScreen } from '@/pos/variant-sale/variant-sale-page';
import type { Write } from './play';

type Page = Parameters<NonNullable<Write['enter']>>[0];

/**
 * One unit of a product known by its id, used as the params of both entries.
 */
const DRESS = { productId: 30_001, qty: 1 };

/**
 * Waits for the stock line first, so that Sell now is pressed on a loaded page.
 */
async function beginSale({ see, press }: Page) {
  await see(/^In Stock/);
  await press('Sell now');
}

export const selling: Write[] = [
  {
    name: 'a sale',
    as: 'cashier',
    page: ProductSaleDetailScreen,
    params: () => DRESS,
    enter: async (page) => {
      await beginSale(page);
      // Skips the customer, whom the next entry fills in instead.
      await page.press('Skip');
      await page.press('Continue');
    },
    press: ['Complete Sale'],
    call: /^POST \/stores\/\d+\/sales\/$/,
    done: ({ sales }) => sales.all().length,
    record: { in: 'sales' },
  },
  {
    name: 'a customer at the till',
    as: 'cashier',
    page: ProductSaleDetailScreen,
    params: () => DRESS,
    enter: async (page) => {
      await beginSale(page);
      await page.press('First-time customer');
      await page.type('First name', 'Zuri');
    },
    press: ['Continue'],
    call: /^POST \/stores\/\d+\/customers\/$/,
    done: ({ customers }) => customers.filter(({ first_name }) => first_name === 'Zuri').length,
    record: { in: 'customers', corrected: { phone: '08031200117' }, other: { 'First name': 'Zara' } },
  },
];
