import { AccessibilityInfo, type ModalProps } from 'react-native';
import { useIsShown } from '@/core/screen/shown';

/** Android's dialog takes no name, so the name is read out as it opens. */
export const layerName = (label: string): ModalProps => ({
  onShow: () => AccessibilityInfo.announceForAccessibility(label),
});

/** Android hides the layers of a screen while another one covers it. */
export const useIsLayerSeen = useIsShown;

/** How a layer comes in. */
export const layerAnimation = (wanted: 'slide' | 'fade'): 'slide' | 'fade' | 'none' => wanted;

/** Puts the keyboard's place back where it was before the layer opened. A phone has none. */
export const useFocusBack = () => {};
