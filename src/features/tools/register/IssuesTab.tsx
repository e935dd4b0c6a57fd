/*
 * Lists the issues of tools and lets the staff accept, decline or take back from the row itself.
 * The status of an issue decides which buttons it has. Each change ends in a reload of the list,
 * so a row gets its new status from the server and not from a local edit.
 */
import { useState } from 'react';
import { getToolIssues, ISSUE_STATUS_LABELS, respondToolIssue, type ToolIssue } from '@/api/tools/toolIssues';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { dateRu, NONE } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { useTheme } from '@/core/theme/theme';
import { ReturnSheet } from '@/features/tools/sheets/ReturnSheet';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';

/** What the row of an issue says. */
function textsOf({ tool_title, recipient_name, status, issue_date, comment, isReturning }: ToolIssue) {
  // Serves twice: as the text of the row and as what rowAsShown compares before an answer. A fact
  // left out here is neither shown nor checked.
  const facts = [recipient_name || NONE, labelOf(ISSUE_STATUS_LABELS, status), issue_date && dateRu(issue_date)];
  return {
    title: tool_title || 'Инструмент',
    texts: [joinParts(facts), isReturning && 'Возврат ждёт отправки', comment],
  };
}

export function IssuesTab() {
  const { colors } = useTheme();
  const issues = useLoad([], (org) => getToolIssues(org), 'Не удалось загрузить данные');
  const action = useAction();
  // The issue whose return is being filled in; undefined keeps the sheet closed.
  const [returned, setReturned] = useState<ToolIssue>();

  // The row's id goes along as the record, tying the action to that one issue.
  const respond = (row: ToolIssue, response: 'accept' | 'decline') =>
    action.run({
      record: row.id,
      // The request goes out only if the row still reads as it did when pressed, so nobody accepts
      // an issue that has changed meanwhile.
      send: (org) =>
        rowAsShown(org, { row, seen: textsOf, list: issues }, () => respondToolIssue(org, row.id, response)),
      done: response === 'accept' ? 'Получение подтверждено' : 'Выдача отклонена',
      fail: 'Не удалось ответить',
      then: issues.reload,
    });

  // A waiting issue can be accepted or declined, and a confirmed one returned. For other statuses
  // all the entries are false, which leaves the row without buttons.
  const row = (issue: ToolIssue) => {
    const { status } = issue;
    return (
      <RecordRow
        {...textsOf(issue)}
        buttons={[
          status === 'waiting' && {
            icon: 'check-circle-outline',
            label: 'Подтвердить',
            color: colors.income,
            onPress: () => respond(issue, 'accept'),
          },
          status === 'waiting' && {
            icon: 'close-circle-outline',
            label: 'Отклонить',
            color: colors.danger,
            onPress: () => respond(issue, 'decline'),
          },
          status === 'confirmed' && { icon: 'keyboard-return', label: 'Вернуть', onPress: () => setReturned(issue) },
        ]}
      />
    );
  };

  // The sheet exists only while an issue is chosen, so each return starts with fresh fields.
  return (
    <>
      <LoadedList
        load={issues}
        data={issues.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={row}
        emptyText="Выдач пока нет"
      />
      {returned && <ReturnSheet issue={returned} onClose={() => setReturned(undefined)} onSaved={issues.reload} />}
    </>
  );
}
