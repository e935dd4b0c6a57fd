/*
 * Lists finance articles, lets the user add one and moves them in and out of the archive. The list
 * belongs to the parent's load, so both changes end by calling its reload instead of editing rows
 * here. The form for a new article is a component of its own, which keeps typing from drawing the
 * list again.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { archiveFinanceCategory, createFinanceCategory } from '@/api/money/finance';
import type { FinanceCategory } from '@/api/money/financeRecords';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PrimaryButton, TextField } from '@/ui/fields/fields';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';

export function ArticlesTab({ articles }: { articles: Loaded<FinanceCategory[]> }) {
  const action = useAction();
  // The articles can change while the user is elsewhere, so the list is read again on return.
  useReloadOnReturn(articles.reload);

  // One button works both ways by sending the opposite of the flag in the row: an archived article
  // is sent false, another one true. The row changes after the reload, not before the answer.
  const toggleArchive = ({ id, is_archived }: FinanceCategory) =>
    action.run({
      record: id,
      send: () => archiveFinanceCategory(id, !is_archived),
      fail: 'Ошибка',
      then: articles.reload,
    });

  const row = (article: FinanceCategory) => (
    <RecordRow
      title={article.title}
      buttons={[
        {
          icon: article.is_archived ? 'archive-arrow-up-outline' : 'archive-arrow-down-outline',
          label: 'Архив',
          onPress: () => toggleArchive(article),
        },
      ]}
    />
  );

  return (
    <>
      <NewArticle onAdded={articles.reload} />
      <LoadedList
        load={articles}
        data={articles.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={row}
        expandTitle="Статьи"
        emptyText="Статей пока нет"
      />
    </>
  );
}

/**
 * Has its own action, so the busy state of its button doesn't depend on archiving in the list.
 */
function NewArticle({ onAdded }: { onAdded: () => unknown }) {
  const styles = useStyles();
  const [title, setTitle] = useState('');
  const action = useAction();
  // A blank title ends here without a request or a message.
  const add = () =>
    title.trim() &&
    action.run({
      send: (org) => createFinanceCategory(title.trim(), org),
      done: 'Статья добавлена',
      fail: 'Не удалось добавить',
      // Here title is the text at the moment of the press. If 'ГСМ' was sent and the field still
      // says 'ГСМ', it is cleared; if it says 'Ремонт' by now, it stays. The comparison uses the
      // untrimmed text, because that is what the field holds.
      then: () => {
        // The next article may have been begun meanwhile.
        setTitle((typed) => (typed === title ? '' : typed));
        return onAdded();
      },
    });
  return (
    <View style={styles.form}>
      <TextField
        label="Новая статья"
        placeholder="например: ГСМ"
        value={title}
        onChangeText={setTitle}
        style={styles.field}
      />
      <PrimaryButton title="Добавить" loading={action.busy !== undefined} onPress={add} />
    </View>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  form: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    gap: 8,
    paddingHorizontal: sizes.screenPadding,
    paddingBottom: 4,
  },
  field: { flex: 1 },
}));
