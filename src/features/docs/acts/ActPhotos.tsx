/*
 * Lists the photos of an open act and lets the user add one from the camera or the gallery, or
 * delete one. A new photo is tied to the checklist frame selected at that moment, if the act type
 * has frames. The list itself is never edited here: after an upload or a deletion the act is
 * reloaded, and the photos are drawn from `load.data`.
 */
import { useState } from 'react';
import { View } from 'react-native';
import {
  type ChecklistFrame,
  deleteIdDocumentPhoto,
  type IdDocumentPhoto,
  uploadIdDocumentPhoto,
} from '@/api/docs/idDocuments';
import { mediaUrl } from '@/core/files/files';
import { pickMedia } from '@/core/files/pickMedia';
import { createStyles } from '@/core/theme/theme';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { SearchableSelectField } from '@/ui/fields/SearchableSelectField';
import { openLink } from '@/ui/files/openLink';
import { ListedRecord } from '@/ui/lists/ListedRecord';
import type { OpenAct } from './useOpenAct';

/**
 * `as const` keeps the literal keys, from which `Source` is derived as 'camera' | 'library'. A new
 * pair here adds a button, and its key must be a source that `pickMedia` accepts.
 */
const SOURCES = [
  ['camera', 'Снять фото'],
  ['library', 'Из галереи'],
] as const;

type Source = (typeof SOURCES)[number][0];

/** Answers whether there was a photo to send. */
async function pickAndUpload(id: string, source: Source, frame?: ChecklistFrame) {
  // Only the first picked file is used. An empty result means there is nothing to upload, which is
  // answered with false and is not a failure.
  const [file] = await pickMedia({ source, quality: 0.7 });
  if (!file) return false;
  // Without a frame the third argument is undefined, and the photo goes up with no checklist data.
  // With one, the label becomes the title and the slot records which frame it fills.
  await uploadIdDocumentPhoto(id, file, frame && { kind: 'checklist', title: frame.label, checklist_slot: frame.slot });
  return true;
}

export function ActPhotos({ act, frames }: { act: OpenAct; frames: ChecklistFrame[] }) {
  const styles = useStyles();
  const [chosen, setChosen] = useState('');
  const { document, load, adding, deleting, showError } = act;
  // Nothing is chosen at first, so the first frame applies. The same happens if the chosen slot is
  // not among the frames; with no frames at all this is undefined and the select is hidden.
  const frame = frames.find(({ slot }) => slot === chosen) ?? frames[0];
  const photos = load.data?.photos ?? [];

  const addPhoto = (source: Source) =>
    adding.run({
      key: source,
      // The frame is the one of the render in which the button was pressed, so changing the select
      // during an upload does not move that photo to another slot.
      send: () => pickAndUpload(document.id, source, frame),
      // False from `pickAndUpload` passes through here and through `then`, so a picker closed
      // without a choice brings neither a notice nor a reload.
      done: (added) => added && 'Фото добавлено',
      fail: 'Не удалось загрузить фото',
      showError,
      then: (added) => added && load.reload(),
    });
  const dropPhoto = ({ id }: IdDocumentPhoto) =>
    deleting.run({
      record: id,
      send: () => deleteIdDocumentPhoto(document.id, id),
      fail: 'Не удалось удалить фото',
      showError,
      then: load.reload,
    });

  const row = (photo: IdDocumentPhoto) => {
    // `||` and not `??`, so that an empty title also falls through to the slot and then to the
    // general word.
    const title = photo.title || photo.checklist_slot || 'Фото';
    return (
      <ListedRecord key={photo.id} id={photo.id} load={load}>
        <View style={styles.row}>
          <TextLink
            title={title}
            label={`Открыть фото ${title}`}
            icon="image-outline"
            lines={1}
            wayOut
            style={styles.title}
            onPress={() => openLink(mediaUrl(photo.photo_url))}
          />
          <TextLink title="Удалить" label={`Удалить фото ${title}`} danger onPress={() => dropPhoto(photo)} />
        </View>
      </ListedRecord>
    );
  };

  return (
    <>
      <TextLine kind="heading" text={`Фото (${photos.length})`} />
      {frame && (
        <SearchableSelectField
          label="Кадр чек-листа"
          options={frames.map(({ slot, label }) => ({ value: slot, label }))}
          value={frame.slot}
          onChange={setChosen}
        />
      )}
      <SideBySide>
        {SOURCES.map(([source, title]) => (
          <PrimaryButton
            key={source}
            title={title}
            variant="secondary"
            loading={adding.busy === source}
            disabled={adding.busy !== undefined}
            onPress={() => addPhoto(source)}
          />
        ))}
      </SideBySide>
      {photos.length > 0 && <View>{photos.map(row)}</View>}
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  row: { flexDirection: 'row', gap: sizes.gap },
  title: { flex: 1 },
}));
