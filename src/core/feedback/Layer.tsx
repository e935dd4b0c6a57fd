import type { PropsWithChildren } from 'react';
import { Modal } from 'react-native';
import { layerAnimation, useFocusBack } from './layers';
import { ToastLayer } from './toasts';

interface LayerProps extends PropsWithChildren {
  animation: 'slide' | 'fade';
  /** The back key, and Escape. */
  onClose: () => void;
  /** Hides what lies under it, in place of dimming it. */
  opaque?: boolean;
}

/** What opens over a screen. Mount it only while it is open: of several, the one mounted last lies on top. */
export function Layer({ animation, onClose, opaque = false, children }: LayerProps) {
  useFocusBack();
  return (
    <Modal
      transparent={!opaque}
      animationType={layerAnimation(animation)}
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      {children}
      <ToastLayer />
    </Modal>
  );
}
