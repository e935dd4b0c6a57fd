/*
 * Offers the downloads of a sale's printed forms and of an offset's act, one button per file
 * extension. Each button goes through DownloadButton, which runs the request with useAction and
 * words its outcome. SalePrinting makes two separate checks: the panel of missing requisites
 * follows upd_ready, while the buttons follow canPrint.
 */
import { downloadSaleForm, type SaleDocument } from '@/api/materials/saleDocuments';
import { type CounterpartyOffset, downloadOffsetAct } from '@/api/money/counterpartyServices';
import { useAction } from '@/core/screen/useAction';
import { Box } from '@/ui/cards/Box';
import { SideBySide } from '@/ui/cards/SideBySide';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { canPrint } from './saleStates';

/**
 * The keys go into the request and the file name, the values are only shown. An entry added here
 * gets its own row of buttons in both extensions.
 */
const FORMS = { upd: 'УПД', torg12: 'ТОРГ-12' };
const EXTENSIONS = ['docx', 'pdf'] as const;

interface DownloadButtonProps {
  title: string;
  /**
   * Receives the organization from the action that runs it, so the callers don't look it up.
   */
  download: (org: string) => Promise<unknown>;
  done: string;
  fail: string;
  busyText?: string;
  disabled?: boolean;
}

/** Each download has a lock of its own: it changes nothing, so it needn't wait for any other step. */
function DownloadButton({ title, download, done, fail, busyText, disabled }: DownloadButtonProps) {
  const action = useAction();
  // A thrown value that isn't an Error, or an Error with an empty message, falls back to the
  // button's own fail text.
  const failureText = (failure: unknown) => (failure instanceof Error && failure.message) || fail;
  return (
    <PrimaryButton
      title={title}
      variant="secondary"
      wayOut
      disabled={disabled}
      loading={action.busy !== undefined}
      loadingText={busyText}
      onPress={() => action.run({ send: download, done, fail: failureText })}
    />
  );
}

export function OffsetActs({ sale, offset }: { sale: SaleDocument; offset: CounterpartyOffset }) {
  // The file is named after the sale, with the offset's id standing in when the sale has no
  // number. For the sale 'РН-1' the PDF is called 'Акт_взаимозачёта_РН-1.pdf'. Two offsets of one
  // numbered sale therefore get the same name.
  const name = `Акт_взаимозачёта_${sale.number || offset.id}`;
  return (
    <SideBySide>
      {EXTENSIONS.map((ext) => (
        <DownloadButton
          key={ext}
          title={`Акт ${ext.toUpperCase()}`}
          download={(org) => downloadOffsetAct(org, offset.id, ext, `${name}.${ext}`)}
          done="Акт взаимозачёта сформирован"
          fail="Не удалось скачать акт"
        />
      ))}
    </SideBySide>
  );
}

/** The printed forms, and what keeps them from being made. */
export function SalePrinting({ sale, onOpenRequisites }: { sale: SaleDocument; onOpenRequisites: () => void }) {
  // The buttons stay in view but disabled while this is false, and a line under them tells what is
  // needed.
  const isAllowed = canPrint(sale);
  return (
    <>
      {!sale.upd_ready && (
        <Box fields danger>
          <TextLine kind="strong" text="Не хватает реквизитов для УПД" />
          {sale.missing_requisites.map((name) => (
            <TextLine key={name} text={`• ${name}`} />
          ))}
          <PrimaryButton title="Заполнить реквизиты" variant="secondary" wayOut onPress={onOpenRequisites} />
        </Box>
      )}
      <TextLine kind="heading" text="Печать" />
      {Object.entries(FORMS).map(([form, name]) => (
        <SideBySide key={form}>
          {EXTENSIONS.map((ext) => {
            // Also passed as busyText, so the button still says which file it is fetching. For
            // 'upd' and 'pdf' the title is 'УПД PDF', and the sale 'РН-1' gives the file name
            // 'upd-РН-1.pdf'.
            const title = `${name} ${ext.toUpperCase()}`;
            return (
              <DownloadButton
                key={ext}
                title={title}
                busyText={title}
                disabled={!isAllowed}
                download={(org) => downloadSaleForm(org, sale.id, form, ext, `${form}-${sale.number}.${ext}`)}
                done="Форма сформирована"
                fail="Не удалось скачать форму"
              />
            );
          })}
        </SideBySide>
      ))}
      {!isAllowed && (
        <TextLine kind="muted" text="Печать доступна после создания счёта Tryton и заполнения реквизитов." />
      )}
    </>
  );
}
