import { memo, type ReactNode } from 'react';

type FrozenWhenClosedProps = { isOpen: boolean; children?: ReactNode };

/** Keeps the content of a window while it closes, so that a saved form doesn't turn empty in sight. */
export const FrozenWhenClosed = memo(
  ({ children }: FrozenWhenClosedProps) => children,
  (_, { isOpen }) => !isOpen,
);
