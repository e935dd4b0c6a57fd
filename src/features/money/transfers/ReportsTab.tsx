/*
 * Lists the reports on spent money with their status, author and receipt thumbnails, and offers
 * answers to other people's new reports. An answer is confirmed, sent through `rowAsShown`
 * together with the row as it was drawn, and followed by a reload. Thumbnails draw on receipts
 * looked up by id in `transfers`, and a press on one puts its address into the state that opens
 * the single photo viewer.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { Pressable, View } from 'react-native';
import type { FiscalReceipt } from '@/api/materials/fiscalReceipts';
import { type Answer, type FundsReport, REPORT_STATUS_LABELS, respondFundsReport } from '@/api/money/transfers';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { mediaUrl } from '@/core/files/files';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { dayRu, kopecks } from '@/core/text/format';
import { isSameId } from '@/core/text/ids';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { PhotoViewer } from '@/ui/files/PhotoViewer';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { receiptIdsOf, receiptLabel } from './reportRules';
import { askAnswer } from './transferRules';
import { useAnswerButtons } from './useAnswerButtons';
import type { Transfers } from './useTransfers';

/** What an answer is given to. */
const contentsOf = ({ title, funds_amount, text, status, receipts }: FundsReport) => [
  title,
  funds_amount,
  text,
  status,
  receipts,
];

/** What people say they have spent, with their receipts. Whether the user may answer is the server's decision. */
export function ReportsTab({ transfers }: { transfers: Transfers }) {
  // `reports` is the load behind the list, while `receipts` is looked up by id, so the two may not
  // cover each other fully.
  const { reports, receipts, userId, nameOf, reload } = transfers;
  const styles = useStyles();
  // The address of the open photo; undefined means that the viewer is closed.
  const [photo, setPhoto] = useState<string>();
  const action = useAction();
  const answerButtons = useAnswerButtons({ accept: 'Принять отчёт', reject: 'Отклонить отчёт' });

  // The report passed in is the one the row was drawn from, so the question names the title that
  // the user pressed beside.
  const respondReport = (report: FundsReport, answer: Answer) =>
    action.run({
      record: report._id,
      ask: askAnswer(answer, 'отчёт', report.title),
      // `contentsOf` picks the fields that matter to an answer: title, sum, text, status and
      // receipts. A field that should weigh on the decision has to be added there. The request is
      // wrapped in a function, which leaves its start to `rowAsShown`.
      send: (org) =>
        rowAsShown(org, { row: report, seen: contentsOf, list: reports }, () =>
          respondFundsReport({ report_id: report._id, report_respond: answer, comment: '' }),
        ),
      done: 'Ответ отправлен',
      fail: 'Не удалось ответить на отчёт',
      then: reload,
    });

  const row = (report: FundsReport) => {
    const { status, user_id } = report;
    // The user's own report is labelled 'мой' and gets no buttons; someone else's gets them only
    // while its status is 'new'.
    const isMine = isSameId(user_id, userId);
    // An id without a loaded receipt adds an empty list and so vanishes: ids 4 and 9 with only 4
    // loaded give one thumbnail. With none found the whole strip is left out.
    const found = receiptIdsOf([report]).flatMap((id) => receipts.get(id) ?? []);
    return (
      <RecordRow
        title={report.title}
        badges={[status && { label: labelOf(REPORT_STATUS_LABELS, status) }]}
        texts={[
          joinParts([kopecks(report.funds_amount), dayRu(report.date), isMine ? 'мой' : nameOf(user_id)]),
          report.text,
        ]}
        textLines={2}
        buttons={!isMine && status === 'new' ? answerButtons((answer) => respondReport(report, answer)) : []}
      >
        {found.length > 0 && (
          <View style={styles.thumbnails}>
            {found.map((receipt) => (
              <Thumbnail key={receipt.id} receipt={receipt} onOpen={setPhoto} />
            ))}
          </View>
        )}
      </RecordRow>
    );
  };

  // The viewer stands once beside the list, not in each row, and closing it clears the address.
  // The list shows an empty array until the reports have loaded.
  return (
    <>
      <LoadedList
        load={reports}
        pullable={false}
        data={reports.data ?? []}
        keyExtractor={({ _id }) => _id}
        renderItem={row}
        expandTitle="Отчёты о тратах"
        emptyText="Отчётов пока нет"
        emptyHint="Создайте отчёт о потраченных средствах"
      />
      <PhotoViewer visible={photo !== undefined} uri={photo} title="Фото чека" onClose={() => setPhoto(undefined)} />
    </>
  );
}

/**
 * A small square for one receipt: its photo where there is one, otherwise an icon. The receipt's
 * label is read out in both cases, so a receipt without a picture can still be told apart.
 */
function Thumbnail({ receipt, onOpen }: { receipt: FiscalReceipt; onOpen: (photo?: string) => void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  // The one value decides three things: what is drawn, whether the square can be pressed, and what
  // `onOpen` gets. Since the square is disabled without a photo, a press does not pass undefined,
  // which would mean a closed viewer.
  const photo = mediaUrl(receipt.photo_url);
  return (
    <Pressable
      {...tapsOnce}
      role="button"
      accessibilityLabel={receiptLabel(receipt)}
      disabled={!photo}
      style={styles.thumbnail}
      onPress={() => onOpen(photo)}
    >
      {photo ? (
        <Image source={photo} accessibilityLabel="Фото" style={styles.photo} contentFit="cover" />
      ) : (
        <Icon name="receipt" size={22} color={colors.textSecondary} />
      )}
    </Pressable>
  );
}

/**
 * The photo fills the 44 by 44 square, and `overflow: 'hidden'` cuts it to the rounded corners.
 */
const useStyles = createStyles(({ colors, sizes }) => ({
  thumbnails: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  thumbnail: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderWidth: 1,
    borderRadius: sizes.radiusSm,
    borderColor: colors.inputBorder,
  },
  photo: { width: '100%', height: '100%' },
}));
