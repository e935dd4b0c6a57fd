/*
 * Shows the filtered acts as rows that open a sheet, open the card, download DOCX or switch the
 * status between draft and signed. Status changes go through one action and reload the list
 * afterwards, while downloads run through a separate one that leaves the list alone. Signing
 * differs from the way back: it passes through `rowAsShown`, which gets both the row on screen and
 * a way to read the act afresh.
 */
import { getIdDocument, type IdDocument, setIdDocumentStatus } from '@/api/docs/idDocuments';
import { useWebDownload } from '@/core/files/useWebDownload';
import { openAddress } from '@/core/screen/addresses';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { useTheme } from '@/core/theme/theme';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { actRow, docxOf, statusOf } from './actRules';

interface ActListProps {
  load: Loaded<IdDocument[]>;
  /** Those that pass the filters. */
  acts: IdDocument[];
  hasFilter: boolean;
  onOpen: (act: IdDocument) => void;
}

export function ActList({ load, acts, hasFilter, onOpen }: ActListProps) {
  const { colors } = useTheme();
  const action = useAction();
  const docx = useWebDownload();

  // Common path of both status changes. The act's id marks which record is being worked on, and
  // `send` gets the organization, which signing needs and the return to draft ignores.
  const change = ({ id }: IdDocument, send: (org: string) => Promise<unknown>) =>
    action.run({
      record: id,
      send,
      done: 'Статус обновлён',
      fail: 'Не удалось изменить статус',
      then: load.reload,
    });
  // The status call is only a callback here, so it is up to `rowAsShown` whether it runs. `actRow`
  // serves as the measure of what was seen: the same function draws the row, so a field added
  // there becomes part of both.
  const sign = (row: IdDocument) =>
    change(row, (org) =>
      rowAsShown(org, { row, seen: actRow, list: load, read: (_, id) => getIdDocument(id) }, () =>
        setIdDocumentStatus(row.id, 'signed'),
      ),
    );
  // The prefix keeps the key of a download apart from the bare id used for status changes: act 7
  // gives 'docx 7'.
  const downloadDocx = (act: IdDocument) =>
    docx.run({
      record: `docx ${act.id}`,
      ...docxOf(act),
      notice: 'Скачивание доступно в веб-версии',
      noticeAs: 'info',
    });

  // The last button depends on the status: 'draft' offers signing, and any other value offers the
  // return to draft.
  const row = (act: IdDocument) => (
    <RecordRow
      {...actRow(act)}
      textLines={[undefined, 2]}
      label={`Открыть акт ${act.number ?? ''}`}
      onPress={() => onOpen(act)}
      buttons={[
        {
          icon: 'card-account-details-outline',
          label: 'Открыть карточку акта',
          wayOut: true,
          onPress: () => openAddress('/id-documents/[id]', { id: act.id }),
        },
        {
          icon: 'file-download-outline',
          label: 'Скачать DOCX',
          wayOut: true,
          onPress: () => downloadDocx(act),
        },
        statusOf(act) === 'draft'
          ? {
              icon: 'check-circle-outline',
              label: 'Подписать',
              color: colors.income,
              onPress: () => sign(act),
            }
          : {
              icon: 'undo-variant',
              label: 'В черновики',
              onPress: () => change(act, () => setIdDocumentStatus(act.id, 'draft')),
            },
      ]}
    />
  );

  return (
    <LoadedList
      load={load}
      data={acts}
      keyExtractor={({ id }) => id}
      renderItem={row}
      hasFilter={hasFilter}
      emptyText="Актов пока нет"
      emptyHint="АОСР можно создать вручную или из отчёта работника"
    />
  );
}
