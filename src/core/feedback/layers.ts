/** How a layer comes in. */
export const layerAnimation = (wanted: 'slide' | 'fade'): 'slide' | 'fade' | 'none' => wanted;

/** Puts the keyboard's place back where it was before the layer opened. A phone has none. */
export const useFocusBack = () => {};
