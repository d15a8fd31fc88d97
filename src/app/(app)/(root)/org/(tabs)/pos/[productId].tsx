export { ProductSaleDetailScreen as default } from '@/pos/variant-sale/variant-sale-page';
