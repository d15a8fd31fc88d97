import { areaStack } from '@/pages/area-stack';
import { StoreProvider } from './draft-context';

const FormStack = areaStack('index', 'variants');

export const FormLayout = () => (
  <StoreProvider>
    <FormStack />
  </StoreProvider>
);
