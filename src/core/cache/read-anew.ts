export { readAnew } from '@/old/read-anew';
