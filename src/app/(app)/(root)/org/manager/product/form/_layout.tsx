export { AreaStack as default } from '@/pages/area-stack';
