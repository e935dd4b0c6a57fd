/*
 * Turns the text of a till receipt's QR code into typed fields, or into null when a required field
 * is missing or malformed. The text is first split into a map of decoded fields, from which
 * `parseReceiptQr` picks and checks the ones it knows. The sum stays text throughout, which avoids
 * floating-point rounding.
 */
import type { LocalDateTime } from '@/api/common/types';

/** What the QR code of a till receipt says: the tax service finds the receipt by it. */
export interface FiscalReceiptQr {
  date_time: LocalDateTime;
  /** Kopecks, as digits. */
  total: string;
  fiscal_drive_number: string;
  fiscal_document_number: number;
  fiscal_sign: number;
  operation_type: number;
}

/**
 * `decodeURIComponent` throws on a broken escape such as "9%"; the raw text is then kept, so one
 * odd value doesn't spoil the whole code.
 */
function decoded(value: string) {
  try {
    return decodeURIComponent(value);
  } catch {
    return value;
  }
}

function fieldsOf(text: string) {
  const fields = new Map<string, string>();
  for (const piece of text.split('&')) {
    const sign = piece.indexOf('=');
    // Cutting at the first "=" leaves later ones in the value. Pieces without the sign are
    // skipped.
    if (sign >= 0) fields.set(piece.slice(0, sign).trim(), decoded(piece.slice(sign + 1).trim()));
  }
  return fields;
}

function kopeckDigits(sum: string) {
  const [whole = '', fraction = ''] = sum.replace(/[^\d.]/g, '').split('.');
  // Further decimals are cut, not rounded: "7.5" gives "750", "7.567" gives "756", and "0.5" gives
  // "050" with its leading zero.
  return whole + fraction.slice(0, 2).padEnd(2, '0');
}

/** Reads "t=20250305T1430&s=7.50&fn=…&i=…&fp=…&n=1"; any other code gives null. */
export function parseReceiptQr(text: string | null | undefined): FiscalReceiptQr | null {
  const fields = fieldsOf(text ?? '');
  const [time, sum, drive, document, sign, operation] = ['t', 's', 'fn', 'i', 'fp', 'n'].map((name) =>
    fields.get(name),
  );
  // The pattern has no end anchor, so seconds may follow; they are dropped, and "20250305T143059"
  // becomes 14:30:00.
  const moment = /^(\d{4})(\d{2})(\d{2})T(\d{2})(\d{2})/.exec(time ?? '');
  if (!moment || !sum || !drive || !document || !sign) return null;
  const numbers = {
    fiscal_document_number: Number(document),
    fiscal_sign: Number(sign),
    operation_type: Number(operation || 1),
  };
  // `Number('abc')` is NaN, which would otherwise pass as a number.
  if (!Object.values(numbers).every(Number.isFinite)) return null;
  const [, year, month, day, hour, minute] = moment;
  return {
    date_time: `${year}-${month}-${day}T${hour}:${minute}:00`,
    total: kopeckDigits(sum),
    fiscal_drive_number: drive,
    ...numbers,
  };
}
