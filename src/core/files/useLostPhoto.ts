import { getPendingResultAsync } from 'expo-image-picker';
import { useEffect } from 'react';
import { useToast } from '@/core/feedback/toasts';

const LOST = 'Фото не сохранилось: телефон закрыл приложение, чтобы освободить память. Добавьте фото ещё раз';

/** Android may end the app while the camera is in front. The photo comes to the next start, which has no place for it. */
export function useLostPhoto() {
  const toast = useToast();
  useEffect(() => {
    // A photo that can't be read any more is lost as well.
    const lost = getPendingResultAsync().catch(() => true);
    void lost.then((photo) => (photo ? toast(LOST, 'error') : undefined));
  }, [toast]);
}
