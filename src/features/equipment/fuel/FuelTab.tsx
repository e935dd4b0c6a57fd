/*
 * Builds the fuel tab: buttons that start a refill, links for adding a norm and exporting a CSV,
 * and chips that switch between refills, report and norms. A read receipt, a linked machine and
 * the plain button all end in openRefill, which turns a partial prefill into a full set of form
 * texts; RefillSheet is on screen as long as such a set is held. The lists are loaded here once
 * and handed down, so the views and sheets work on the same data.
 */
import { useState } from 'react';
import { Text } from 'react-native';
import { useToast } from '@/core/feedback/toasts';
import { cameraAvailable } from '@/core/files/pickMedia';
import { createStyles } from '@/core/theme/theme';
import { EquipmentFilterBanner } from '@/features/equipment/hub/EquipmentFilterBanner';
import { TabActions } from '@/features/equipment/hub/TabActions';
import { type FormTabProps, useLinkedForm } from '@/features/equipment/hub/useLinkedForm';
import { useReceiptReader } from '@/features/money/receipt/useReceiptReader';
import { TextLink } from '@/ui/controls/TextLink';
import { labelOptions } from '@/ui/fields/options';
import { FilterChips } from '@/ui/filters/FilterChips';
import { NormList, NormSheet, useNormForm } from './FuelNorms';
import { FuelReportView } from './FuelReportView';
import { PhotoSourceSheet } from './PhotoSourceSheet';
import { RefillList } from './RefillList';
import { RefillSheet } from './RefillSheet';
import { type RefillPrefill, type RefillTexts, receiptPrefill, refillStart } from './refillForm';
import { useFuelLists } from './useFuelLists';
import { useFuelReport } from './useFuelReport';

const VIEWS = labelOptions({ refills: 'Заправки', report: 'Отчёт', norms: 'Нормы' });

export function FuelTab(props: FormTabProps) {
  const styles = useStyles();
  const toast = useToast();
  const lists = useFuelLists(props);
  const report = useFuelReport();
  const normForm = useNormForm();
  const [view, setView] = useState('refills');
  // Held here and not in RefillList, which is unmounted while another view is chosen; the typed
  // search is still there on the way back.
  const [search, setSearch] = useState('');
  const [sheet, setSheet] = useState<'photo' | 'norm'>();
  // Apart from the other sheets: a receipt may be recognised while a norm is being typed.
  const [refill, setRefill] = useState<RefillTexts>();

  // The gaps are filled from the lists as they stand at this moment. The sheet is keyed by the
  // JSON of the result, so a different prefill mounts a fresh form, while an equal one leaves the
  // open form and its typed values alone.
  const openRefill = (prefill: RefillPrefill) => setRefill(refillStart(lists, prefill));
  const receipts = useReceiptReader({
    onPhoto: (receipt) => {
      openRefill(receiptPrefill(receipt, lists.counterparties.data ?? []));
      toast('Чек распознан — проверьте данные', 'success');
    },
  });
  const scanFuelReceipt = receipts.readPhoto;
  const isRecognising = receipts.reading !== undefined;

  useLinkedForm(props, (eqId) => {
    // onPhoto replaces whatever refill is open, so the receipt is dropped before the form of the
    // linked machine takes its place.
    receipts.drop();
    openRefill({ eqId });
  });

  const chooseView = (next: string) => {
    setView(next);
    // The report is built when its chip is pressed, not when the tab is mounted, so opening the
    // tab for refills costs no report.
    if (next === 'report') report.build();
  };
  const close = () => setSheet(undefined);

  return (
    <>
      <TabActions
        buttons={[
          {
            title: 'Чек с заправки',
            loading: isRecognising,
            loadingText: 'Распознаю чек…',
            // Without a camera there is no choice to offer, so the sheet is skipped and the
            // library opens directly.
            onPress: () => (cameraAvailable ? setSheet('photo') : scanFuelReceipt('library')),
          },
          { title: 'Заправить', variant: 'secondary', disabled: isRecognising, onPress: () => openRefill({}) },
        ]}
      >
        <TextLink title="Добавить норму" icon="plus" onPress={() => setSheet('norm')} />
        <TextLink title="Отчёт CSV" icon="download" disabled={report.isExporting} onPress={report.exportCsv} />
        <Text style={styles.hint}>
          Чек с заправки: фото → продавец, дата, литры, цена и сумма распознаются автоматически; одной кнопкой создаётся
          заправка, а расход уходит на согласование.
        </Text>
      </TabActions>
      <FilterChips options={VIEWS} value={view} onChange={chooseView} />
      {view === 'refills' && (
        <>
          <EquipmentFilterBanner {...props} />
          <RefillList lists={lists} search={search} onSearch={setSearch} />
        </>
      )}
      {view === 'report' && <FuelReportView equipment={lists.equipment} report={report} />}
      {view === 'norms' && <NormList lists={lists} />}

      {sheet === 'photo' && <PhotoSourceSheet onPick={scanFuelReceipt} onClose={close} />}
      {sheet === 'norm' && <NormSheet form={normForm} lists={lists} onClose={close} />}
      {refill && (
        <RefillSheet key={JSON.stringify(refill)} start={refill} lists={lists} onClose={() => setRefill(undefined)} />
      )}
    </>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  hint: { width: '100%', fontSize: fonts.xs, color: colors.textSecondary },
}));
