import { createContext, type ReactNode, useContext, useState } from 'react';
import { useApi } from '@/core/requests/use-api';
import type { Product } from '@/records/product';
import type { UploadFile } from '@/records/upload';
import type { Variant } from '@/records/variant';

const defaultState = {
  id: 0,
  name: '',
  type: '',
  address: { state: '', city: '', street: '' },
  phone1: '',
  categories: [] as string[],
  about: '',
  capture_receipt: false,
  fix_price_enforced: false,
  organization: 0,
};

type ProductState = Omit<Product, 'image' | 'warranty_days'> & {
  image: Pick<UploadFile, 'uri'>;
  variants: Variant[];
};

const defaultProductState: ProductState = {
  id: 0,
  category: '',
  title: '',
  image: { uri: '' },
  variants: [],
  attributes: [],
  price_type: 'variable',
  use_price_calculator: false,
  price_calculator: { initial: 0, final: 0 },
  has_expiry: false,
  has_barcode: false,
};

function useDraft<State extends object>(initial: State) {
  const [state, setState] = useState(initial);
  /** Changes one field, or all those of a record. */
  const change = (given: keyof State | Partial<State>, value?: unknown) =>
    setState((latest) => ({ ...latest, ...(typeof given === 'object' ? given : { [given]: value }) }));
  return [state, change, () => setState(initial)] as const;
}

function useDrafts() {
  const api = useApi();
  const [state, changeState, resetState] = useDraft(defaultState);
  const [productState, changeProductState, resetProductState] = useDraft(defaultProductState);
  const [variants, setVariants] = useState<Variant[]>([]);
  const resetVariants = () => setVariants([]);
  const resetProduct = () => {
    resetProductState();
    resetVariants();
  };
  const resetStore = () => {
    resetState();
    resetProduct();
  };
  return {
    api,
    fetchApi: { request: api.request },
    state,
    productState,
    variants,
    changeState,
    changeProductState,
    setVariants,
    resetStore,
    resetProduct,
    resetVariants,
  };
}

const StoreContext = createContext<ReturnType<typeof useDrafts> | null>(null);

/** Holds the draft of a store and of a product. No page reads them yet. */
export const StoreProvider = ({ children }: { children?: ReactNode }) => (
  <StoreContext value={useDrafts()}>{children}</StoreContext>
);

/** The nearest drafts; none outside a provider. */
export const useStoreContext = () => useContext(StoreContext);
