/*
 * Shows what a receipt document was made from: the till receipt it points to, fetched by id, and
 * the source files stored with the document. Both kinds become attachment items. Pressing a
 * picture, or the till receipt when it has a photo, puts that image into the `photo` state, which
 * opens one shared viewer; closing the viewer clears the state. A receipt with neither source
 * renders nothing.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { getReceiptById } from '@/api/materials/fiscalReceipts';
import type { MaterialReceipt } from '@/api/materials/receipts';
import { mediaUrl } from '@/core/files/files';
import { useLoad } from '@/core/screen/useLoad';
import { dayRu, kopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { TextLine } from '@/ui/cards/TextLine';
import { type AttachmentItem, AttachmentList } from '@/ui/files/AttachmentList';
import { isPictureFile } from '@/ui/files/fileSources';
import { openLink } from '@/ui/files/openLink';
import { PhotoViewer } from '@/ui/files/PhotoViewer';

/** The till receipt and the files that a document was made from. */
export function ReceiptSources({ receipt }: { receipt: MaterialReceipt }) {
  // Only one image is open at a time. The address may be missing, and the viewer then still opens
  // with the title.
  const [photo, setPhoto] = useState<{ uri?: string; title: string }>();
  const fiscalId = receipt.source_receipt_id ?? '';
  // A document that came from no till receipt has no id to ask for, so the load is switched off.
  const fiscal = useLoad([fiscalId], () => getReceiptById(fiscalId), '', { enabled: fiscalId !== '' }).data;
  const fiscalPhoto = mediaUrl(fiscal?.photo_url);

  const files = (receipt.files ?? []).map(({ id, url, file_name, file_type }): AttachmentItem => {
    const uri = mediaUrl(url);
    const name = file_name || 'файл';
    return isPictureFile(file_type)
      ? { key: id, name, previewUri: uri, onOpen: () => setPhoto({ uri, title: name }) }
      : { key: id, name, onOpen: () => openLink(uri) };
  });

  return (
    <>
      {fiscal && (
        <AttachmentList
          items={[
            {
              key: fiscal.id,
              name: `Чек: ${fiscal.seller_title || 'продавец не указан'}`,
              subtitle: joinParts([dayRu(fiscal.receipt_date), kopecks(fiscal.total ?? 0)]),
              icon: 'receipt',
              ...(fiscalPhoto && {
                label: 'Открыть фото чека',
                previewUri: fiscalPhoto,
                onOpen: () => setPhoto({ uri: fiscalPhoto, title: 'Фото чека' }),
              }),
            },
          ]}
        />
      )}
      {files.length > 0 && (
        <View>
          <TextLine kind="strong" text="Исходные файлы" />
          <AttachmentList items={files} />
        </View>
      )}
      {photo && <PhotoViewer visible {...photo} onClose={() => setPhoto(undefined)} />}
    </>
  );
}
