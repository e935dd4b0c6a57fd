/*
 * Draws the form for an expense, which also takes goods into stock while lines of a read receipt
 * are selected. The draft lives in useExpense: fields show its values and write changes back
 * through put, and one submit serves both kinds of sending. Articles come from the loaded list
 * joined with those still waiting in the offline queue. The component's own state is just whether
 * something has opened over the sheet.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { waitingFinanceCategories } from '@/api/money/finance';
import type { FinanceCategory } from '@/api/money/financeRecords';
import { getQueue } from '@/core/queue/offlineQueue';
import { useWrites } from '@/core/queue/useWrites';
import { openAddress } from '@/core/screen/addresses';
import { useIsShown } from '@/core/screen/shown';
import type { Choices } from '@/core/screen/useList';
import { createStyles } from '@/core/theme/theme';
import { counterpartySuggestion } from '@/features/materials/import/matching';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { TextLink } from '@/ui/controls/TextLink';
import { NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { CreatableSelect } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { RecipientPicker } from '@/ui/pickers/RecipientPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { postsGoods } from './expenseDraft';
import { SELF_EXPENSE_NOTES } from './expenseRules';
import { ReceiptBlock } from './ReceiptBlock';
import { type ExpenseOptions, useExpense } from './useExpense';

/**
 * The values are those the draft keeps as payment; a new draft starts with cash.
 */
const PAYMENTS = [
  { value: 'cash', label: 'Наличные' },
  { value: 'card', label: 'Карта' },
];

interface ExpenseSheetProps extends ExpenseOptions {
  /**
   * Kept apart from the other options, which go to useExpense unchanged.
   */
  articles: Choices<FinanceCategory>;
}

export function ExpenseSheet({ articles, ...options }: ExpenseSheetProps) {
  const styles = useStyles();
  const isShown = useIsShown();
  // Stands above the early return, as hooks must, and holds the draft while nothing is drawn; what
  // was typed is there again after the other screen is left.
  const expense = useExpense(options);
  // Shared by the receipt block and the pickers, which report opening with true and closing with
  // false. One that didn't report its closing would leave the sheet unseen.
  const [isCovered, setCovered] = useState(false);
  const { draft, put, reader, self, counterparties } = expense;
  const withGoods = postsGoods(draft);
  // Articles created but not yet sent can be picked too, since the draft names its article by
  // title and needs no id.
  const newArticles = waitingFinanceCategories(useWrites(getQueue));
  // Stays undefined when nothing has loaded and nothing waits, which differs from a loaded empty
  // list. With data missing and one article waiting, the picker gets a list of one.
  const titles = articles.data || newArticles.length ? [...(articles.data ?? []), ...newArticles] : undefined;

  // Its link opens another screen; on the way back the sheet is there again with what was typed.
  if (!isShown) return null;
  // The scanner is drawn beside the sheet, and the sheet counts as unseen while it scans, as it
  // does under a picker. With goods selected the submit title and busy text speak of posting;
  // otherwise the title is for plain sending. Any payment value other than card is stored as cash.
  // The linked-receipt line needs a receiptId without a receipt, the state newExpense makes for a
  // receipt from the history; one read here shows as a block instead.
  return (
    <>
      <FormSheet
        title="Расход"
        submit={withGoods ? 'Оприходовать и провести' : 'Отправить'}
        busyText={withGoods ? 'Провожу приход…' : undefined}
        onSubmit={expense.saveExpense}
        onClose={options.onClose}
        busy={expense.busy}
        error={expense.error}
        unseen={isCovered || reader.isScanning}
      >
        <NumberField label="Сумма, ₽" required value={draft.amount} onChangeText={(amount) => put({ amount })} />
        <View style={styles.readers}>
          <PrimaryButton
            title="Чек по фото"
            variant="secondary"
            loading={reader.reading === 'photo'}
            loadingText="Распознаю чек…"
            onPress={reader.readPhoto}
            style={styles.reader}
          />
          <PrimaryButton
            title="Скан QR"
            variant="secondary"
            loading={reader.reading === 'qr'}
            onPress={reader.scan}
            style={styles.reader}
          />
        </View>
        <TextLine kind="muted" text="Из чека подставятся продавец, позиции и сумма — проверьте и проведите." />
        {draft.receipt && <ReceiptBlock receipt={draft.receipt} expense={expense} onOpenChange={setCovered} />}
        <TextLink
          title="Чек с сохранением в отчёте — «Переводы → Отчёты о тратах» →"
          label="Открыть отчёты о тратах"
          onPress={() => openAddress('/transfers', { tab: 'reports' })}
        />
        <CreatableSelect
          label="Статья"
          required
          list={{ ...articles, data: titles }}
          kind="finance_category"
          createLabel="Создать статью"
          toOption={({ title }) => ({ value: title, label: title })}
          value={draft.category}
          onChange={(category) => put({ category })}
          onOpenChange={setCovered}
        />
        <ObjectPicker
          required
          list={options.objects}
          value={draft.objectId}
          onChange={(objectId) => put({ objectId })}
          onOpenChange={setCovered}
        />
        <SelectField
          label="Вид платежа"
          options={PAYMENTS}
          value={draft.payment}
          onChange={(payment) => put({ payment: payment === 'card' ? 'card' : 'cash' })}
        />
        <RecipientPicker
          organizationId={expense.org}
          label="Кому заплатили"
          required={false}
          hint="Сотрудник — штатная выплата (расход); внештатный — по договору; контрагент — юрлицо/ИП."
          value={draft.recipient}
          onChange={(recipient) => put({ recipient })}
          counterpartiesOverride={counterparties.data}
          suggestedCounterparty={(draft.receipt && counterpartySuggestion(draft.receipt.data)) ?? undefined}
          onCounterpartyCreated={counterparties.reload}
          onOpenChange={setCovered}
        />
        {self && <TextLine kind={self === 'blocked' ? 'danger' : 'muted'} text={SELF_EXPENSE_NOTES[self]} />}
        {draft.receiptId && !draft.receipt ? (
          <TextLine kind="strong" text="Чек привязан: будет проведён только расход, без прихода материалов." />
        ) : null}
        <TextField label="Комментарий" multiline value={draft.comment} onChangeText={(comment) => put({ comment })} />
      </FormSheet>
      {reader.scanner}
    </>
  );
}

/**
 * flex: 1 gives the two reading buttons equal shares of the row, also while one shows its loading
 * text.
 */
const useStyles = createStyles(() => ({
  readers: { flexDirection: 'row', gap: 10 },
  reader: { flex: 1, paddingHorizontal: 8 },
}));
