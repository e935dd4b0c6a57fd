import { useEffect } from 'react';
import { useToast } from '@/core/feedback/toasts';
import { wasPickingCutOff } from './devicePicker';

const LOST = 'Фото не сохранилось: телефон закрыл приложение, чтобы освободить память. Добавьте фото ещё раз';

/** Tells at the start of the app that Android ended it while the user was taking or choosing a photo. */
export function useLostPhoto() {
  const toast = useToast();
  useEffect(() => {
    void wasPickingCutOff().then((isLost) => (isLost ? toast(LOST, 'error') : undefined));
  }, [toast]);
}
