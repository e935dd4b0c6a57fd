import { useKeyboardState } from 'react-native-keyboard-controller';

/** Keeps what is typed into above the on-screen keyboard. */
export { KeyboardAvoidingView, KeyboardAwareScrollView, KeyboardProvider } from 'react-native-keyboard-controller';

/** Whether the on-screen keyboard takes its part of the window. */
export const useIsKeyboardUp = () => useKeyboardState((keyboard) => keyboard.isVisible);

/** The keys for an amount: digits, a comma and a minus. */
export const NUMBER_KEYS: 'numeric' | 'decimal-pad' = 'numeric';

/** Whether a tap into a field can select its text. */
export const SELECTS_ON_TAP: boolean = true;

/** Whether Enter in a field sends its form. On a phone the key only closes the keyboard. */
export const enterSends: boolean = false;
