import type { ComponentProps } from 'react';
import { Badge } from 'react-native-paper';

/** The kit's round badge, in a module of its own: it is loaded with the first count that shows. */
export const CountBadge = ({ size = 16, ...badge }: ComponentProps<typeof Badge>) => <Badge size={size} {...badge} />;
