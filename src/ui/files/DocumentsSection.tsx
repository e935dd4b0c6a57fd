/*
 * Joins the documents that the server has and the files that still wait for their record into one
 * list, with buttons below that add more. The state lives in `documents`, which the caller gets
 * from `useDocuments`: a press here calls its `add`, `remove` or `unqueue`, and the changed lists
 * come back with a later render. Saved rows can be opened and removed, waiting ones only removed.
 * While `busy` is set, the buttons that add files are off.
 */
import { Text, View } from 'react-native';
import type { Id } from '@/api/common/types';
import { type LocalFile, mediaUrl } from '@/core/files/files';
import { cameraAvailable } from '@/core/files/pickMedia';
import { createStyles } from '@/core/theme/theme';
import { useFormHold } from '@/ui/controls/formHold';
import type { IconName } from '@/ui/controls/Icon';
import { RetryLine } from '@/ui/controls/RetryLine';
import { AttachmentActions } from './AttachmentActions';
import { type AttachmentItem, AttachmentList } from './AttachmentList';
import { isPdfFile, pickCameraPhoto, pickGalleryPhoto } from './fileSources';
import { openLink } from './openLink';
import type { Documents } from './useDocuments';

interface SavedDocument {
  id: Id;
  title?: string | null;
  /**
   * Its ending alone tells a PDF here, as a saved document brings no MIME type; any other name, or
   * none, is shown as a picture.
   */
  source_file_name?: string | null;
  source_file_url?: string | null;
}

/** A button that adds a file. */
export interface DocumentSource<Extra> {
  /**
   * Also the key of its button, so the sources of one section need different labels.
   */
  label: string;
  icon: IconName;
  /**
   * Null means that nothing was picked, and `add` then ends without changing anything.
   */
  pick: () => Promise<LocalFile | null>;
  /**
   * Goes along with the picked file to `documents.add`, and from there to the upload.
   */
  extra: Extra;
}

/** The camera, where there is one, and the gallery. */
export function photoSources<Extra>(extra: Extra): DocumentSource<Extra>[] {
  const camera: DocumentSource<Extra> = { label: 'Снять фото', icon: 'camera-outline', pick: pickCameraPhoto, extra };
  const gallery: typeof camera = { label: 'Из галереи', icon: 'image-multiple-outline', pick: pickGalleryPhoto, extra };
  return cameraAvailable ? [camera, gallery] : [gallery];
}

interface DocumentsSectionProps<Saved extends SavedDocument, Extra> {
  title: string;
  emptyText: string;
  documents: Documents<Saved, Extra>;
  sources: readonly DocumentSource<Extra>[];
  subtitleOf: (document: Saved) => string;
  /** Opens a document for which the server names no media path. */
  urlOf: (document: Saved) => string;
  /** Which pictures are shown small; all unless given. */
  hasPreview?: (document: Saved) => boolean;
}

/**
 * A PDF gets no preview even when its address is known: `act.PDF` has the PDF icon, while
 * `photo.jpg` shows the picture at `uri`, or the picture icon if that is undefined.
 */
const lookOf = (isPdf: boolean, uri?: string): Pick<AttachmentItem, 'icon' | 'previewUri'> =>
  isPdf ? { icon: 'file-pdf-box' } : { icon: 'file-image-outline', previewUri: uri };

/** The files of a record inside its form: the saved ones, those that wait for it, and the buttons that add more. */
export function DocumentsSection<Saved extends SavedDocument, Extra>(props: DocumentsSectionProps<Saved, Extra>) {
  const { title, emptyText, documents, sources, subtitleOf, urlOf, hasPreview } = props;
  const { saved, queued, busy } = documents;
  const styles = useStyles();
  useFormHold(busy);

  // Missing data counts as no documents, so the waiting files can be drawn regardless.
  const savedItems = (saved.data ?? []).map((document): AttachmentItem => {
    // Used twice: as the small picture, unless `hasPreview` refuses it, and as the address to
    // open. Refusing the preview leaves the opening as it was.
    const url = mediaUrl(document.source_file_url);
    return {
      key: document.id,
      name: document.title || document.source_file_name || 'Файл',
      subtitle: subtitleOf(document),
      ...lookOf(isPdfFile(document.source_file_name), hasPreview?.(document) === false ? undefined : url),
      onOpen: () => openLink(url ?? urlOf(document)),
      onRemove: () => documents.remove(document),
    };
  });
  const queuedItems = queued.map(
    ({ key, file }): AttachmentItem => ({
      key,
      name: file.fileName || 'Файл',
      subtitle: 'Будет загружен после создания',
      ...lookOf(isPdfFile(file.fileName, file.mimeType), file.uri),
      // Only takes the file out of the queue by its key; the server has never heard of it.
      onRemove: () => documents.unqueue(key),
    }),
  );
  // While the list loads, it would be too early to say that there are no files. After an error
  // neither text is passed on, since `RetryLine` says what happened.
  const whenEmpty = saved.loading ? 'Загрузка…' : emptyText;

  return (
    <View style={styles.section}>
      <Text style={styles.title} role="heading">
        {title}
      </Text>
      <RetryLine text={saved.error} onRetry={saved.reload} padded={false} />
      <AttachmentList items={[...savedItems, ...queuedItems]} emptyText={saved.error ? undefined : whenEmpty} />
      <AttachmentActions
        actions={sources.map(({ label, icon, pick, extra }) => ({
          key: label,
          label,
          icon,
          disabled: busy,
          onPress: () => documents.add(pick, extra),
        }))}
      />
      {busy && <Text style={styles.busy}>Загружаем файл…</Text>}
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  section: { gap: 8 },
  title: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
  busy: { fontSize: fonts.sm, color: colors.textSecondary },
}));
