import { daysBetween } from '@/core/text/days';
import { dateRu } from '@/core/text/format';

type CertificateState = 'none' | 'expired' | 'expiring' | 'valid';
type DateText = string | null | undefined;

export const EXPIRING_DAYS = 30;

/** The local midnight of a YYYY-MM-DD; a time or a zone behind it is passed over. */
function midnightOf(date: DateText) {
  const found = /^(\d{4})-(\d{2})-(\d{2})/.exec(date?.trim() ?? '');
  return found && new Date(Number(found[1]), Number(found[2]) - 1, Number(found[3]));
}

export function daysUntil(date: DateText) {
  const day = midnightOf(date);
  return day && daysBetween(new Date(new Date().setHours(0, 0, 0, 0)), day);
}

/** A certificate is good through the whole of its last day. */
export function certificateState(validUntil: DateText): CertificateState {
  const days = daysUntil(validUntil);
  if (days === null) return 'none';
  if (days < 0) return 'expired';
  return days <= EXPIRING_DAYS ? 'expiring' : 'valid';
}

export function certificateCaption(validUntil: DateText) {
  const state = certificateState(validUntil);
  if (state === 'none') return null;
  return state === 'expired' ? 'Сертификат просрочен' : `Сертификат до ${dateRu(midnightOf(validUntil))}`;
}
