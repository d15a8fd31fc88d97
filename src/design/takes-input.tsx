import { createContext, type ReactNode, use } from 'react';

/** Whether the controls in this part of the page are enabled. */
export const TakesInput = createContext(true);

/** Disables the fields of a form while it is being sent, so that they show what is saved. */
export function KeepsInput({ isSending, children }: { isSending?: boolean; children: ReactNode }) {
  const takesInput = use(TakesInput);
  return <TakesInput value={takesInput && !isSending}>{children}</TakesInput>;
}
