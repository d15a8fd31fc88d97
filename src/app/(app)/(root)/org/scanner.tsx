export { Scanner as default } from '@/products/scanner-page';
