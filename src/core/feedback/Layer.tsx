import { type PropsWithChildren, useEffect } from 'react';
import { Modal } from 'react-native';
import { OwnRecord } from '@/core/screen/locks';
import { noteOpening } from '@/core/screen/openings';
import { noteClosed, noteOpened } from './doubleTap';
import { InSheet } from './failuresInSight';
import { layerAnimation, layerName, useFocusBack } from './layers';
import { ToastLayer } from './toasts';

interface LayerProps extends PropsWithChildren {
  /** Its name, for those who can't see it. */
  label: string;
  animation: 'slide' | 'fade';
  /** The back key, and Escape. */
  onClose: () => void;
  /** Hides what lies under it, in place of dimming it. */
  opaque?: boolean;
}

/** What opens over a screen. Mount it only while it is open: of several, the one mounted last lies on top. */
export function Layer({ label, animation, onClose, opaque = false, children }: LayerProps) {
  useFocusBack();
  useEffect(noteOpening, []);
  useEffect(() => {
    noteOpened();
    return noteClosed;
  }, []);
  return (
    <Modal
      {...layerName(label)}
      transparent={!opaque}
      animationType={layerAnimation(animation)}
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      <InSheet value>
        {/* What a row has opened is no part of that row. */}
        <OwnRecord value={undefined}>{children}</OwnRecord>
      </InSheet>
      <ToastLayer />
    </Modal>
  );
}
