/** How a layer comes in. */
export const layerAnimation = (wanted: 'slide' | 'fade'): 'slide' | 'fade' | 'none' => wanted;
