import { memo, type ReactNode } from 'react';

type AsItClosedProps = { isOpen: boolean; children?: ReactNode };

/** What stands in a window that is on its way out stays as it was: a form is emptied as soon as it is saved. */
export const AsItClosed = memo(
  ({ children }: AsItClosedProps) => children,
  (_, { isOpen }) => !isOpen,
);
