import { downloadKsDocx, type KsDocument } from '@/api/docs/ksDocuments';
import type { ToastKind } from '@/core/feedback/toasts';
import { useWebDownload } from '@/core/files/useWebDownload';
import { ksName } from './ksTexts';

/** The printed form of a document. `noticeAs` is the kind of the toast that the phone shows in its place. */
export function useKsDocx(noticeAs: ToastKind) {
  const file = useWebDownload();
  const download = (document: KsDocument) =>
    file.run({
      read: (org) => downloadKsDocx(org, document.kind, document.id),
      name: `${ksName(document)}.docx`,
      notice: 'Скачивание доступно в веб-версии',
      noticeAs,
      fail: 'Не удалось скачать DOCX',
    });
  return { download, busy: file.busy !== undefined };
}
