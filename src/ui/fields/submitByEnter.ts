import { createContext } from 'react';

/** What Enter in a one-line field does, given by the form that the field stands in. */
export const SubmitByEnter = createContext<(() => unknown) | undefined>(undefined);
