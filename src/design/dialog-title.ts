import { createContext } from 'react';

/** The id under which a sheet's header draws the title, so that screen readers call the sheet by it. */
export const DialogTitleId = createContext<string | undefined>(undefined);
