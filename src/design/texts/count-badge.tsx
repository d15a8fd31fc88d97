import type { ComponentProps } from 'react';
import { Badge } from 'react-native-paper';

/** The round badge of React Native Paper, in its own module so that it loads with the first count. */
export const CountBadge = ({ size = 16, ...badge }: ComponentProps<typeof Badge>) => <Badge size={size} {...badge} />;
