export { StoreIndexScreen as default } from '@/stores/store-profile/store-profile';
