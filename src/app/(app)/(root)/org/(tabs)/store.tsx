export { StoreTabScreen as default } from '@/stores/store-profile/store-profile';
