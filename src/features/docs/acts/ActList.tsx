import { ID_STATUS_LABELS, type IdDocument, setIdDocumentStatus } from '@/api/docs/idDocuments';
import { useWebDownload } from '@/core/files/useWebDownload';
import { openAddress } from '@/core/screen/addresses';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { dayRu } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { docxOf, statusOf } from './actRules';

interface ActListProps {
  load: Loaded<unknown>;
  acts: IdDocument[];
  hasFilter: boolean;
  onOpen: (act: IdDocument) => void;
}

export function ActList({ load, acts, hasFilter, onOpen }: ActListProps) {
  const { colors } = useTheme();
  const action = useAction();
  const docx = useWebDownload();

  const changeStatus = ({ id }: IdDocument, status: 'draft' | 'signed') =>
    action.run({
      send: () => setIdDocumentStatus(id, status),
      done: 'Статус обновлён',
      fail: 'Не удалось изменить статус',
      then: load.reload,
    });
  const downloadDocx = (act: IdDocument) =>
    docx.run({ ...docxOf(act), notice: 'Скачивание доступно в веб-версии', noticeAs: 'info' });

  const row = (act: IdDocument) => {
    const status = statusOf(act);
    const disabled = action.busy !== undefined;
    return (
      <RecordRow
        title={act.number || 'без номера'}
        badges={[{ label: labelOf(ID_STATUS_LABELS, status), tone: status === 'signed' ? 'success' : 'warning' }]}
        texts={[joinParts([act.type_title, act.work_object_title, dayRu(act.doc_date)]), act.works_text]}
        textLines={[undefined, 2]}
        label={`Открыть акт ${act.number ?? ''}`}
        onPress={() => onOpen(act)}
        buttons={[
          {
            icon: 'card-account-details-outline',
            label: 'Открыть карточку акта',
            onPress: () => openAddress('/id-documents/[id]', { id: act.id }),
          },
          {
            icon: 'file-download-outline',
            label: 'Скачать DOCX',
            disabled: docx.busy !== undefined,
            onPress: () => downloadDocx(act),
          },
          status === 'draft'
            ? {
                icon: 'check-circle-outline',
                label: 'Подписать',
                color: colors.income,
                disabled,
                onPress: () => changeStatus(act, 'signed'),
              }
            : { icon: 'undo-variant', label: 'В черновики', disabled, onPress: () => changeStatus(act, 'draft') },
        ]}
      />
    );
  };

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
