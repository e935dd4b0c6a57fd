/*
 * Lets the user attach or remove a material's photo and certificate within the material form. A
 * picked file is uploaded first, and the address that the server answers with is then put into the
 * form; the material itself refers to it only after the form is saved. Picking and uploading share
 * one path, attach, which shows the failures of both through showError. The form values and the
 * upload action belong to the caller, which uses the action's busy state to hold back saving.
 */
import { Image } from 'expo-image';
import { Text } from 'react-native';
import { uploadMaterialCertificate, uploadMaterialPhoto } from '@/api/materials/materials';
import { type LocalFile, mediaUrl } from '@/core/files/files';
import { cameraAvailable } from '@/core/files/pickMedia';
import type { useAction } from '@/core/screen/useAction';
import type { useForm } from '@/core/screen/useForm';
import { detailFromError } from '@/core/server/errors';
import { createStyles } from '@/core/theme/theme';
import { DateField, TextField } from '@/ui/fields/fields';
import { AttachmentActions } from '@/ui/files/AttachmentActions';
import { type AttachmentItem, AttachmentList } from '@/ui/files/AttachmentList';
import { isPdfFile, pickCameraPhoto, pickDocumentFile, pickGalleryPhoto } from '@/ui/files/fileSources';
import { openLink } from '@/ui/files/openLink';
import type { MaterialTexts } from './materialForm';

interface MaterialFilesProps {
  form: ReturnType<typeof useForm<MaterialTexts>>;
  /** The form can't be saved while this is busy. */
  upload: ReturnType<typeof useAction>;
  showError: (text: string | undefined) => void;
}

/**
 * A null result ends the attempt quietly, with neither an upload nor a message.
 */
type Picker = () => Promise<LocalFile | null>;

/**
 * Built once when the module loads, so the camera must be known to be available by then. The
 * labels also serve as keys of the buttons and must stay different from each other.
 */
const PHOTO_SOURCES = [
  ...(cameraAvailable ? [{ label: 'Снять фото', icon: 'camera-outline', pick: pickCameraPhoto } as const] : []),
  { label: 'Из галереи', icon: 'image-multiple-outline', pick: pickGalleryPhoto } as const,
];

/**
 * A certificate that came from the server has no file name here, so its kind is judged by its
 * address and it gets a general title. A PDF gets an icon without a preview, while other files are
 * previewed from their own address.
 */
function certificateItem({ certificateUrl, certificateName }: MaterialTexts): AttachmentItem {
  const isPdf = isPdfFile(certificateUrl) || isPdfFile(certificateName);
  const uri = mediaUrl(certificateUrl);
  return {
    key: 'certificate',
    name: certificateName || (isPdf ? 'Сертификат' : 'Сертификат (фото)'),
    subtitle: 'Нажмите, чтобы открыть файл',
    icon: isPdf ? 'file-pdf-box' : 'file-image-outline',
    previewUri: isPdf ? undefined : uri,
    onOpen: () => openLink(uri),
  };
}

/** The photo and the certificate in a material's form. Files go to the server as soon as they are picked. */
export function MaterialFiles({ form, upload, showError }: MaterialFilesProps) {
  const styles = useStyles();
  const { photoUrl, certificateUrl } = form.values;
  // An upload of either file blocks the attaching buttons of both, as they share one action.
  const disabled = upload.busy !== undefined;

  // A failed pick is reported by the catch and leaves no file, so the upload is skipped. A failure
  // of the upload itself is reported by the action, with the same fallback text.
  const attach = async (pick: Picker, send: (org: string, file: LocalFile) => Promise<void>, fail: string) => {
    const file = await pick().catch((failure: unknown) => showError(detailFromError(failure, fail)));
    if (file) await upload.run({ send: (org) => send(org, file), fail, showError });
  };
  // The form changes only after the upload has succeeded; if it fails, the photo chosen before
  // stays in place.
  const sendPhoto = async (org: string, file: LocalFile) =>
    form.put({ photoUrl: await uploadMaterialPhoto(org, file) });
  // The address and the name are put in together, so the list never shows a new file under the
  // name of the previous one. The name is for display only and isn't sent when the material is
  // saved.
  const sendCertificate = async (org: string, file: LocalFile) =>
    form.put({
      certificateUrl: await uploadMaterialCertificate(org, file),
      certificateName: file.fileName || (isPdfFile(file.fileName, file.mimeType) ? 'Сертификат.pdf' : 'Сертификат'),
    });
  const attachPhoto = (pick: Picker) => attach(pick, sendPhoto, 'Не удалось загрузить фото');
  const attachCertificate = () => attach(() => pickDocumentFile(), sendCertificate, 'Не удалось загрузить сертификат');

  const removePhoto = {
    key: 'remove',
    label: 'Убрать фото',
    icon: 'trash-can-outline',
    disabled,
    // Clears only the form. The server learns of it on saving, when readMaterial turns the empty
    // address into null.
    onPress: () => form.put({ photoUrl: '' }),
  } as const;
  // Removes the file but leaves the certificate's number and term, which are fields of their own.
  const removeCertificate = () => form.put({ certificateUrl: '', certificateName: '' });

  return (
    <>
      <Text style={styles.section} role="heading">
        Фото
      </Text>
      {photoUrl ? (
        <Image source={mediaUrl(photoUrl)} style={styles.photo} contentFit="cover" accessibilityLabel="Фото" />
      ) : null}
      <AttachmentActions
        actions={[
          ...PHOTO_SOURCES.map(({ label, icon, pick }) => ({
            key: label,
            label,
            icon,
            disabled,
            onPress: () => attachPhoto(pick),
          })),
          ...(photoUrl ? [removePhoto] : []),
        ]}
      />
      <Text style={styles.section} role="heading">
        Сертификат
      </Text>
      <TextField {...form.text('certificateNumber')} label="Номер сертификата" placeholder="например: RU.ПБ99.001.А" />
      <DateField {...form.text('validUntil')} label="Действует до" />
      <AttachmentList
        items={certificateUrl ? [{ ...certificateItem(form.values), onRemove: removeCertificate }] : []}
        emptyText="Файл сертификата не прикреплён"
      />
      <AttachmentActions
        actions={[
          {
            key: 'attach',
            label: certificateUrl ? 'Заменить файл' : 'Прикрепить файл',
            icon: 'paperclip',
            disabled,
            onPress: attachCertificate,
          },
        ]}
      />
    </>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  section: { marginTop: 4, fontSize: fonts.md, fontWeight: '700', color: colors.text },
  photo: { width: '100%', height: 160, borderRadius: sizes.radius, backgroundColor: colors.bgPrimary },
}));
