import { useSiteContext } from '@/core/workspace/site-context';
import { type StockedVariant, stockFigures } from './stock-allocation';

/** Stock and price of a variant, by the rules of the store in which the user works. */
export const useInventory = (variant?: StockedVariant) =>
  stockFigures(variant, useSiteContext().currentStore?.settings);
