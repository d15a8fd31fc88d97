import { memo, type ReactNode } from 'react';

type AsItClosedProps = { isOpen: boolean; children?: ReactNode };

/** Keeps the content of a window while it closes: a form, for instance, is emptied as soon as it is saved. */
export const AsItClosed = memo(
  ({ children }: AsItClosedProps) => children,
  (_, { isOpen }) => !isOpen,
);
