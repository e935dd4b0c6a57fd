/*
 * Changes the password by an SMS code in a sheet. useSmsRecovery holds the state and the requests;
 * the sheet takes its button's title, busy state and error from it, so one button serves every
 * step.
 */
import { useToast } from '@/core/feedback/toasts';
import { RequestLines } from '@/features/entry/RequestLines';
import { SmsRecoveryFields } from '@/features/entry/SmsRecoveryFields';
import { useSmsRecovery } from '@/features/entry/useSmsRecovery';
import { FormSheet } from '@/ui/sheets/FormSheet';

export function PasswordSheet({ onClose }: { onClose: () => void }) {
  const toast = useToast();
  // Told by a toast, since the sheet itself closes at once.
  const sms = useSmsRecovery(() => {
    toast('Пароль изменён', 'success');
    onClose();
  });
  return (
    <FormSheet
      title="Сменить пароль"
      submit={sms.step}
      onSubmit={sms.submit}
      onClose={onClose}
      busy={sms.busy}
      disabled={sms.changed}
      error={sms.error}
    >
      <RequestLines info={sms.info} />
      <SmsRecoveryFields sms={sms} />
    </FormSheet>
  );
}
