/*
 * Links the seller of a read receipt with the payee of the expense. A seller already matched gets
 * a line saying how it was found; an unknown one gets a button that opens a creation sheet filled
 * from the receipt. The created counterparty becomes payee and seller together.
 */
import { counterpartySuggestion } from '@/features/materials/import/matching';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { useQuickCreate } from '@/ui/pickers/creatableOptions';
import type { QuickCreatedEntity } from '@/ui/pickers/quickCreateKinds';
import { serializeRecipient } from '@/ui/pickers/recipientRefs';
import type { ReadReceipt } from './expenseDraft';
import type { Expense } from './useExpense';

const FOUND = {
  inn: 'Контрагент найден по ИНН — подставлен в «Кому заплатили».',
  title: 'Контрагент найден по названию — подставлен в «Кому заплатили».',
  created: 'Контрагент создан и выбран в «Кому заплатили».',
};

/** Says that the receipt's seller is the payee, or offers to make a counterparty of an unknown one. */
export function SellerLine({ receipt: { data, seller }, expense }: { receipt: ReadReceipt; expense: Expense }) {
  const [sheet, openSheet] = useQuickCreate(expense.org);
  const suggestion = counterpartySuggestion(data);

  const take = ({ id, title }: QuickCreatedEntity) => {
    // The same ref goes to the payee and to the seller: their equality shows the line below, and
    // lets withReceipt drop this payee when another receipt comes.
    const ref = serializeRecipient('counterparty', id);
    expense.put({ recipient: ref });
    expense.putReceipt({ seller: { ref, by: 'created' } });
    // Its name shows before the list is read again, and also when that fails.
    expense.counterparties.update((known) => [...known, { id, title }]);
    void expense.counterparties.reload();
  };

  // Once another payee is picked the refs differ and nothing is drawn, not even the button to
  // create.
  if (seller) return seller.ref === expense.draft.recipient && <TextLine kind="muted" text={FOUND[seller.by]} />;
  if (!suggestion) return null;
  const { title, inn, phone, address, entityType } = suggestion;
  // The creation sheet takes the INN as its second value and the phone as its third.
  const initialValues = { second: inn, third: phone, address, entityType };
  return (
    <>
      <PrimaryButton
        title={`Создать контрагента «${title}»`}
        variant="secondary"
        onPress={() => openSheet('counterparty', take, title, { initialValues })}
      />
      {!inn && <TextLine kind="muted" text="ИНН в чеке не распознан — введите вручную в карточке." />}
      {sheet}
    </>
  );
}
