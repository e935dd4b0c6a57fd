import { ScrollView } from 'react-native';
import { useToast } from '@/core/toasts';
import { SmsRecoveryForm } from '@/features/entry/SmsRecoveryForm';
import { useSmsRecovery } from '@/features/entry/useSmsRecovery';
import { Sheet } from '@/ui/Sheet';

export function PasswordSheet({ onClose }: { onClose: () => void }) {
  const toast = useToast();
  const sms = useSmsRecovery(() => {
    toast('Пароль изменён', 'success');
    onClose();
  });
  return (
    <Sheet title="Сменить пароль" onClose={onClose} locked={sms.busy}>
      <ScrollView keyboardShouldPersistTaps="handled">
        <SmsRecoveryForm sms={sms} />
      </ScrollView>
    </Sheet>
  );
}
