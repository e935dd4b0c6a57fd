/*
 * Shows a layer with the camera's picture and hands the text of the first QR code to its owner.
 * Until the camera is allowed, a request for access stands in place of the picture, and the
 * permission is read again whenever the app becomes active. The owner decides when to unmount it;
 * a fresh mount is what makes it ready for another code.
 */
import { type BarcodeScanningResult, CameraView, useCameraPermissions } from 'expo-camera';
import { useEffect, useRef, useState } from 'react';
import { AppState, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Layer } from '@/core/feedback/Layer';
import { askPermission } from '@/core/files/permission';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { prepareQrReader } from './qrReader';

// Runs as the module loads, before any camera view is drawn, because the web variant must say
// where its reader lies before that reader is first needed.
prepareQrReader();

interface QrScannerProps {
  title?: string;
  /** Gets the first code that is read, once; closing is left to the caller. */
  onResult: (text: string) => void;
  /**
   * Called by the layer itself and by the cancel button.
   */
  onClose: () => void;
}

/** Reads one QR code with the back camera. Mount it only while it is open. */
export function QrScanner({ title = 'Сканировать QR-код', onResult, onClose }: QrScannerProps) {
  const styles = useStyles();
  const { top, bottom } = useSafeAreaInsets();
  // `request` may prompt the user, while `get` only reads the present state.
  const [permission, request, get] = useCameraPermissions();
  const [error, setError] = useState<string>();
  // A ref, since the camera may report the same code several times before a redraw, and a state
  // would still hold its old value then.
  const delivered = useRef(false);
  // Undefined while the permission is still being read, which counts as not allowed.
  const isAllowed = permission?.granted;
  useEffect(() => {
    // Once access is granted the effect runs again: its cleanup removes the listener, and this
    // return keeps a new one from being added.
    if (isAllowed) return;
    // The user may come back from the phone's settings, having allowed the camera there.
    const returns = AppState.addEventListener('change', (state) => (state === 'active' ? void get() : undefined));
    return () => returns.remove();
  }, [isAllowed, get]);

  const deliver = ({ data }: BarcodeScanningResult) => {
    if (delivered.current) return;
    // Set before the call, so that a code reported during `onResult` is ignored as well.
    delivered.current = true;
    onResult(data);
  };

  // The safe-area insets become margins of the box, which keeps its title and buttons clear of the
  // screen's edges.
  return (
    <Layer label={title} animation="fade" onClose={onClose}>
      <View style={styles.backdrop}>
        <View style={[styles.box, { marginTop: top, marginBottom: bottom }]}>
          <Text style={styles.title} role="heading">
            {title}
          </Text>
          {isAllowed ? (
            <View style={styles.frame}>
              <CameraView
                style={styles.camera}
                facing="back"
                barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
                onBarcodeScanned={deliver}
                onMountError={() => setError('Не удалось включить камеру')}
              />
            </View>
          ) : (
            <>
              <Text style={styles.text}>Нужен доступ к камере, чтобы прочитать QR-код.</Text>
              <PrimaryButton title="Разрешить доступ" onPress={() => askPermission(get, request)} />
            </>
          )}
          <FieldError text={error} />
          <PrimaryButton title="Отмена" variant="secondary" wayOut onPress={onClose} />
        </View>
      </View>
    </Layer>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 20,
    paddingVertical: 8,
    backgroundColor: 'rgba(0, 0, 0, 0.7)',
  },
  box: {
    flexShrink: 1,
    width: '100%',
    maxWidth: 420,
    gap: sizes.gap,
    padding: 16,
    borderRadius: 16,
    backgroundColor: colors.card,
  },
  title: { fontSize: 17, fontWeight: '700', color: colors.text },
  text: { fontSize: fonts.md, color: colors.text },
  // Turned sideways, a phone has less room than that: the picture gives way to the button.
  frame: { height: 300, flexShrink: 1, overflow: 'hidden', borderRadius: sizes.radius, backgroundColor: '#000000' },
  camera: { flex: 1 },
}));
