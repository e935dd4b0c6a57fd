/*
 * Shows one act on a page of its own, where it can be signed and remarks can be added or resolved.
 * `readActCard` supplies the act, its revisions and its remarks as one value, from which the
 * sections, the buttons and the check before signing are all derived. Signing, adding and
 * resolving share one action, and their failures go to one error line above the scrolling part.
 * Signing and resolving reload the card, while an added remark is put into it directly where
 * possible.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import {
  addIdDocumentComment,
  type IdDocumentComment,
  resolveIdDocumentComment,
  setIdDocumentStatus,
} from '@/api/docs/idDocuments';
import { asShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useAfterReading } from '@/core/screen/useAfterReading';
import { useLoad } from '@/core/screen/useLoad';
import { textOf } from '@/core/text/text';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { OperationCard } from '@/ui/cards/OperationCard';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { FieldError } from '@/ui/fields/FieldError';
import { TextField } from '@/ui/fields/TextField';
import { useParam } from '@/ui/hooks/useParams';
import { ListedRecord } from '@/ui/lists/ListedRecord';
import { actSections, actSeen, openRemarks, readActCard, withRemark } from './actCard';

export function IdDocumentCardScreen() {
  const id = useParam('id');
  // The key mounts a new card for each id, so a half-typed remark or an error of one act does not
  // turn up under another. Without an id nothing is mounted and nothing is read.
  return (
    <PageShell title="Акт ИД" backMode="history" backTo="/id-documents" backLabel="Документация">
      {id ? <Card key={id} id={id} /> : null}
    </PageShell>
  );
}

function Card({ id }: { id: string }) {
  const styles = useStyles();
  const load = useLoad([], () => readActCard(id), 'Не удалось открыть акт', { about: id });
  const { data, loading, error, reload, update } = load;
  const action = useAction();
  // Failures of actions are kept apart from `error`, which belongs to reading the card. Both can
  // be on screen together.
  const [failure, showError] = useState<string>();
  const [remark, setRemark] = useState('');
  const busy = action.busy !== undefined;

  // A remark that is just being resolved is no news.
  const { run: sign, waits } = useAfterReading(action.sending, () =>
    action.run({
      // `actSeen` defines what counts as seen, and the status is set only from the callback handed
      // to `asShown`. Something new on the card that matters for signing has to be covered by
      // `actSeen` too.
      send: () => asShown(load, actSeen, () => setIdDocumentStatus(id, 'signed')),
      fail: 'Не удалось подписать',
      showError,
      then: reload,
    }),
  );
  const addRemark = () => {
    // A remark of nothing but spaces is dropped silently, with no request and no error. What is
    // sent is trimmed, while the field keeps the raw text for the comparison below.
    if (!remark.trim()) return;
    return action.run({
      send: () => addIdDocumentComment(id, remark.trim()),
      fail: 'Не удалось добавить замечание',
      showError,
      then: (added) => {
        // The next remark may have been begun meanwhile.
        setRemark((now) => (now === remark ? '' : now));
        // Adding to the card in place spares a full read. It needs an id in the reply and a
        // remarks list that was loaded; after a failed read the list at hand is incomplete, so
        // everything is read again.
        return added?.id && !data?.remarks.error ? update((card) => withRemark(card, added)) : reload();
      },
    });
  };
  // The comment's id tells the action which record is in work. Each button stands in a
  // `ListedRecord` with that same id.
  const resolve = (comment: IdDocumentComment) =>
    action.run({
      record: comment.id,
      send: () => resolveIdDocumentComment(id, comment.id),
      fail: 'Не удалось снять замечание',
      showError,
      then: reload,
    });

  // A reading error has two places. With a card on screen it appears as a retry line above it, and
  // the old data stays; without one, the operation card shows it.
  return (
    <>
      {/* Outside of what scrolls: the buttons that may fail stand far below. */}
      <View style={styles.column}>
        <FieldError text={failure} />
        {data && <RetryLine text={error} onRetry={reload} padded={false} />}
      </View>
      <ScrollView contentContainerStyle={[styles.column, styles.page]} keyboardShouldPersistTaps="handled">
        {data?.act.status === 'draft' && <PrimaryButton title="Подписать" loading={busy || waits} onPress={sign} />}
        <OperationCard
          title={data?.act.number || 'Акт'}
          subtitle={data?.act.work_object_title}
          sections={data ? actSections(data, reload) : []}
          loading={loading}
          error={data ? undefined : error}
          onRetry={reload}
        />
        {data && (
          <>
            <TextField
              label="Новое замечание"
              placeholder="что проверить/исправить"
              multiline
              value={remark}
              onChangeText={setRemark}
            />
            <PrimaryButton title="Добавить замечание" variant="secondary" loading={busy} onPress={addRemark} />
            {openRemarks(data).map((comment) => (
              <ListedRecord key={comment.id} id={comment.id} load={load}>
                <PrimaryButton
                  title={`Снять: ${textOf(comment.text).slice(0, 40)}`}
                  variant="secondary"
                  onPress={() => resolve(comment)}
                />
              </ListedRecord>
            ))}
          </>
        )}
      </ScrollView>
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  column: {
    width: '100%',
    maxWidth: sizes.sheetMaxWidth + 2 * sizes.screenPadding,
    alignSelf: 'center',
    paddingHorizontal: sizes.screenPadding,
  },
  page: { gap: sizes.gap, paddingVertical: sizes.screenPadding },
}));
