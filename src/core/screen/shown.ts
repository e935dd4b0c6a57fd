import { createContext, useContext } from 'react';

/** The stack tells each of its screens whether it is on top. What stands outside a stack is always shown. */
export const ShownContext = createContext(true);

/** The stack had let the screen go, and built it anew when the user came back to it. */
export const RebuiltContext = createContext(false);

/** False while another screen covers this one: reads, polls and timers rest then. */
export const useIsShown = () => useContext(ShownContext);
