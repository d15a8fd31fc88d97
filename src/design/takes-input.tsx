import { createContext, type ReactNode, use } from 'react';

/** Whether what stands here can still be changed: fields, choices and buttons do nothing more where it can't. */
export const TakesInput = createContext(true);

/** Around fields that are being sent: what the user reads as done is what stands in them. */
export function KeepsInput({ isSending, children }: { isSending?: boolean; children: ReactNode }) {
  const takesInput = use(TakesInput);
  return <TakesInput value={takesInput && !isSending}>{children}</TakesInput>;
}
