import { AreaStack } from '@/pages/area-stack';
import { StoreProvider } from './draft-context';

export const FormLayout = () => (
  <StoreProvider>
    <AreaStack />
  </StoreProvider>
);
