import { useEffect, useRef, useState } from 'react';
import { createReceipt, type FiscalReceipt } from '@/api/materials/fiscalReceipts';
import { type FiscalReceiptQr, parseReceiptQr } from '@/api/materials/receiptQr';
import { type ExpenseReceiptRecognition, recognizeExpenseReceipt } from '@/api/recognition/expenseReceipts';
import { useToast } from '@/core/feedback/toasts';
import { cameraAvailable, type PickOptions, pickMedia } from '@/core/files/pickMedia';
import { detailFromError } from '@/core/server/errors';
import { useSessionStore } from '@/core/session/sessionStore';
import { QrScanner } from './QrScanner';

type Way = 'photo' | 'qr';

/** The reading lasts until a taker has ended. One that waits for more asks `signal.aborted` before it goes on. */
interface Takers {
  onPhoto?: (receipt: ExpenseReceiptRecognition, signal: AbortSignal) => unknown;
  onQr?: (receipt: FiscalReceipt, qr: FiscalReceiptQr, signal: AbortSignal) => unknown;
}

const DEFAULT_SOURCE = cameraAvailable ? 'camera' : 'library';

/**
 * Reads a purchase receipt from its photo or its QR code, and tells of every failure; the toast of success is the
 * taker's. A reading is dropped when another one starts, on `drop`, and with the form that holds this hook.
 */
export function useReceiptReader(takers: Takers) {
  const toast = useToast();
  const [reading, setReading] = useState<Way>();
  const [isScanning, setScanning] = useState(false);
  const underWay = useRef<AbortController>(undefined);
  const isPicking = useRef(false);

  // An answer may take minutes, so it goes to the takers of the last drawing. A form that is gone has none.
  const latest = useRef<Takers>(undefined);
  useEffect(() => {
    latest.current = takers;
    return () => {
      latest.current = undefined;
    };
  });
  useEffect(() => () => underWay.current?.abort(), []);

  const fail = (failure: unknown) => toast(detailFromError(failure, 'Не удалось распознать чек'), 'error');

  const drop = () => {
    underWay.current?.abort();
    setReading(undefined);
  };

  async function read(way: Way, work: (signal: AbortSignal) => Promise<unknown>) {
    drop();
    const mine = new AbortController();
    underWay.current = mine;
    setReading(way);
    await work(mine.signal).catch((failure: unknown) => mine.signal.aborted || fail(failure));
    if (!mine.signal.aborted) setReading(undefined);
  }

  async function readPhoto(source: PickOptions['source'] = DEFAULT_SOURCE) {
    const org = useSessionStore.getState().organizationId;
    if (!org || isPicking.current) return;
    isPicking.current = true;
    const picked = await pickMedia({ source, quality: 0.8 }).catch(fail);
    isPicking.current = false;
    const photo = picked ? picked[0] : undefined;
    if (!photo || !latest.current) return;
    await read('photo', async (signal) => {
      const receipt = await recognizeExpenseReceipt(org, photo, signal);
      if (!signal.aborted) await latest.current?.onPhoto?.(receipt, signal);
    });
  }

  async function readCode(text: string) {
    setScanning(false);
    const qr = parseReceiptQr(text);
    if (!qr) return toast('Это не чек ФНС: QR не содержит фискальных данных', 'error');
    await read('qr', async (signal) => {
      const receipt = await createReceipt(qr);
      if (!signal.aborted) await latest.current?.onQr?.(receipt, qr, signal);
    });
  }

  return {
    /** Which of the two runs. */
    reading,
    readPhoto,
    scan: () => setScanning(true),
    drop,
    /** To be placed in the view. */
    scanner: isScanning ? (
      <QrScanner title="QR-код чека" onResult={readCode} onClose={() => setScanning(false)} />
    ) : null,
    isScanning,
  };
}
