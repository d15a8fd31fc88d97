export { CartPage as default } from '@/pos/cart-page/cart-page';
