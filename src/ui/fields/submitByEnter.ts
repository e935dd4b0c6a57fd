import { createContext, use } from 'react';

/** What Enter in a one-line field does, given by the form that the field stands in. */
export const SubmitByEnter = createContext<(() => unknown) | undefined>(undefined);

/** For the input of a field; `leave` is what the field does with its text once it is left. */
export function useSubmitByEnter(leave?: () => void) {
  const submit = use(SubmitByEnter);
  if (!submit) return undefined;
  const enter = () => {
    leave?.();
    // Once the form has what that made of the text.
    setTimeout(submit);
  };
  // What is wrong with the form is mended where one types.
  return { onSubmitEditing: leave ? enter : submit, blurOnSubmit: false };
}
