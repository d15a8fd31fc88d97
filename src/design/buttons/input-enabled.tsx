import { createContext, type ReactNode, use } from 'react';

/** Whether the controls in this part of the page are enabled. */
export const InputEnabled = createContext(true);

/** Disables the fields of a form while it is being sent, so that they show what is saved. */
export function DisabledWhileSending({ isSending, children }: { isSending?: boolean; children: ReactNode }) {
  const isInputEnabled = use(InputEnabled);
  return <InputEnabled value={isInputEnabled && !isSending}>{children}</InputEnabled>;
}
