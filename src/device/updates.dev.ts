export { updates } from './updates.web';
