import { createContext } from 'react';

/** The id of the title in a sheet's header. Screen readers use it as the sheet's name. */
export const DialogTitleId = createContext<string | undefined>(undefined);
