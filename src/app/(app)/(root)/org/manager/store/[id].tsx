export { StoreDetailsScreen as default } from '@/stores/store-profile/store-profile';
