/*
 * Lists news, accepts drafts, blocks or unblocks items and creates new ones with a picture. The
 * tab owns the typed text and the picked image, and the form component only edits them through its
 * props, so they outlive a closed sheet. After a successful creation both are emptied and the list
 * is read again.
 */
import { useState } from 'react';
import { createEvent, eventAction, getEvents, type NewsItem } from '@/api/admin/news';
import { useToast } from '@/core/feedback/toasts';
import type { LocalFile } from '@/core/files/files';
import { useForm } from '@/core/screen/useForm';
import { useLoad } from '@/core/screen/useLoad';
import { opsLock, type RowButton } from '@/features/admin/rowButtons';
import { SaveSheet } from '@/features/admin/SaveSheet';
import type { OpsTabProps } from '@/features/admin/tabs';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton, TextField } from '@/ui/fields/fields';
import { pickGalleryPhoto } from '@/ui/files/fileSources';
import { OpsList } from './OpsList';

/**
 * Marked as judging because accepting makes sense only for the text and state that the row showed
 * when it was pressed.
 */
const acceptButton = ({ id, title }: NewsItem): RowButton => ({
  icon: 'check-circle-outline',
  label: `Принять новость ${title}`,
  color: '#2E7D32',
  judges: true,
  change: { send: () => eventAction(id, 'accept'), done: 'Новость принята', fail: 'Не удалось принять' },
});

/**
 * The lock passes the wanted state as `block`, while this request takes an action name. For a
 * blocked item `block` is false, so 'unblock' is sent.
 */
const lockNews = (item: NewsItem) =>
  opsLock(item, 'новость', 'Заблокированная новость скрывается от пользователей.', (id, block) =>
    eventAction(id, block ? 'block' : 'unblock'),
  );

/**
 * `users` is taken out of the rest on purpose: news points to nobody, and if it were spread into
 * the list, a failed load of users would show its error here.
 */
export function NewsTab({ creating, onClose, users: _, ...search }: OpsTabProps) {
  const news = useLoad([], () => getEvents(), 'Не удалось загрузить данные');
  const form = useForm({ title: '', text: '' });
  const [image, setImage] = useState<LocalFile | null>(null);

  // The image is not part of the form, so `clear` does not reach it; without the second step the
  // next item would start with the old picture.
  const saved = () => {
    form.clear();
    setImage(null);
    return news.reload();
  };

  // A draft has two buttons, accept and lock; an accepted item keeps only the lock.
  return (
    <>
      <OpsList
        {...search}
        list={news}
        placeholder="Поиск: заголовок, текст…"
        fields={({ title, text }) => [title, text]}
        row={(item) => ({
          title: item.title,
          badges: [item.is_accepted ? { label: 'Принята', tone: 'success' } : { label: 'Черновик', tone: 'warning' }],
          texts: [item.text],
          titleLines: 2,
          textLines: 3,
          buttons: item.is_accepted ? [lockNews(item)] : [acceptButton(item), lockNews(item)],
        })}
      />
      {creating && <NewsForm form={form} image={image} onImage={setImage} onSaved={saved} onClose={onClose} />}
    </>
  );
}

interface NewsFormProps {
  /**
   * The type of what `useForm` returns for exactly these two fields, so the form follows the hook
   * without a type of its own.
   */
  form: ReturnType<typeof useForm<{ title: string; text: string }>>;
  image: LocalFile | null;
  onImage: (image: LocalFile) => void;
  onSaved: () => unknown;
  onClose: () => void;
}

/**
 * The rest holds `onSaved` and `onClose`, which go to the sheet unchanged.
 */
function NewsForm({ form, image, onImage, ...sheet }: NewsFormProps) {
  const toast = useToast();
  // Trimmed once for both the check and the request: a title of spaces alone counts as missing,
  // and what is sent is what was checked.
  const title = form.values.title.trim();
  const text = form.values.text.trim();

  // Picking nothing leaves the earlier picture in place.
  const pickImage = async () => {
    try {
      const picked = await pickGalleryPhoto();
      if (picked) onImage(picked);
    } catch {
      toast('Не удалось выбрать картинку', 'error');
    }
  };

  // Consulted only once title and text are filled, so the missing picture is the last fault to be
  // named. The request is also guarded by `image`, which narrows its type from null.
  const noImage = image ? undefined : 'Выберите картинку — новость без изображения бэкенд не принимает';
  return (
    <SaveSheet
      {...sheet}
      title="Новость"
      submit="Создать"
      fault={title && text ? noImage : 'Заполните заголовок и текст'}
      send={async () => image && createEvent({ title, text }, image)}
      done="Новость создана"
      fail="Не удалось создать новость"
    >
      <TextField label="Заголовок" required {...form.text('title')} />
      <TextField label="Текст" required multiline {...form.text('text')} />
      <PrimaryButton title={image ? 'Картинка выбрана' : 'Выбрать картинку'} variant="secondary" onPress={pickImage} />
      {image && <TextLine text={image.fileName || 'изображение'} kind="muted" />}
    </SaveSheet>
  );
}
