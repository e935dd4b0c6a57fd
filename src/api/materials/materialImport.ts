import type { Id, IsoDate, PlaceType, Roubles } from '@/api/common/types';
import { recognizeFile } from '@/api/recognition/recognition';
import type { VatMode } from '@/api/stock/movements';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';

export type ReceiptItemType = 'material' | 'tool' | 'service';

/** One line as the server read it from a supplier's document. */
export interface RecognizedItem {
  /** Missing when the server could not tell. */
  item_type?: ReceiptItemType | null;
  title?: string | null;
  unit?: string | null;
  quantity?: number | null;
  price?: Roubles | null;
  article?: string | null;
  inventory_number?: string | null;
  /** The same material of the catalogue. */
  existing_material_id?: Id | null;
}

export interface RecognizeResult {
  file_name: string;
  items: RecognizedItem[];
  document_number: string | null;
  document_date: IsoDate | null;
  document_type: string | null;
  document_total: Roubles | null;
  document_total_net: Roubles | null;
  document_vat: Roubles | null;
  vat_mode: VatMode | null;
  vat_rate: number | null;
  supplier: { title?: string | null } | null;
  /** The copy that the server kept. */
  source_file: { path?: string | null } | null;
  error: string | null;
}

export interface ReceiptImportItem {
  item_type: ReceiptItemType;
  title: string;
  unit: string | null;
  quantity: number;
  price: Roubles | null;
  /** The server works it out. */
  amount: null;
  vat_rate?: number | null;
  existing_material_id?: Id | null;
  existing_tool_id?: Id | null;
  article?: string | null;
  inventory_number?: string | null;
  /** One per piece of a tool; an empty text asks the server for a number. */
  inventory_numbers?: string[];
  /** Where the tools go at once. */
  assign_object_id?: Id | null;
  keep_on_warehouse?: boolean;
  issue_recipient_type?: string | null;
  issue_recipient_id?: Id | null;
  issue_send_sms?: boolean;
}

/** Goods to take in, from a supplier's document or from a purchase receipt: each sends its own half of the fields. */
export interface ReceiptImportPayload {
  to_location_type: PlaceType;
  to_location_id: Id;
  work_object_id: Id | null;
  supplier_doc_number: string | null;
  document_type: string;
  movement_date: null;
  document_total: Roubles | null;
  tool_warehouse_id: Id | null;
  items: ReceiptImportItem[];
  // From a supplier's document.
  vat_mode?: VatMode;
  vat_rate?: number | null;
  finance_deferred?: boolean;
  /** The cancelled receipt that this one replaces. */
  correction_of_id?: Id | null;
  source_files?: { path: string; name: string }[];
  // From a purchase receipt.
  counterparty_id?: Id | null;
  /** Takes the goods in although the server knows the same content already. */
  force?: boolean;
  finance_mode?: 'single' | 'per_line';
  expense_category?: string | null;
  expense_comment?: string | null;
  payment_method?: 'cash' | 'card';
  source_receipt_id?: Id | null;
}

export interface MaterialImportResult {
  receipt_id: Id | null;
  receipt_number: string | null;
  created: object[];
  created_tools: object[];
  created_services: object[];
  /** `index` counts the lines from 0. */
  errors: { index: number; detail: string }[];
  finance_error: string | null;
  total_amount: Roubles | null;
  total_adjusted: boolean;
}

/** Fills up what the recognition left out. */
export const toRecognizeResult = (raw: Partial<RecognizeResult>, fileName?: string | null): RecognizeResult => ({
  file_name: raw.file_name || fileName || 'файл',
  items: Array.isArray(raw.items) ? raw.items : [],
  document_number: raw.document_number ?? null,
  document_date: raw.document_date ?? null,
  document_type: raw.document_type ?? null,
  document_total: raw.document_total ?? null,
  document_total_net: raw.document_total_net ?? null,
  document_vat: raw.document_vat ?? null,
  vat_mode: raw.vat_mode ?? null,
  vat_rate: raw.vat_rate ?? null,
  supplier: raw.supplier ?? null,
  source_file: raw.source_file ?? null,
  error: raw.error ?? null,
});

/** Reads a supplier's document. One that can't be read comes back empty, with the reason in `error`. */
export async function recognizeMaterialFile(org: Id, file: LocalFile, signal?: AbortSignal) {
  const base = path`organizations/${org}/materials/import`;
  const found = await recognizeFile<Partial<RecognizeResult>>(base, file, 8, signal);
  const raw = found.result ?? { error: found.error || 'Не удалось распознать документ' };
  return toRecognizeResult(raw, file.fileName);
}

/** Makes a draft receipt of the lines. Its reply opens that draft, so it never waits for a connection. */
export async function confirmMaterialImport(org: Id, payload: ReceiptImportPayload): Promise<MaterialImportResult> {
  const { data } = await api.post<Partial<MaterialImportResult> | null>(
    path`organizations/${org}/materials/import/confirm`,
    payload,
    { timeout: 120_000 },
  );
  return {
    receipt_id: data?.receipt_id ?? null,
    receipt_number: data?.receipt_number ?? null,
    created: data?.created ?? [],
    created_tools: data?.created_tools ?? [],
    created_services: data?.created_services ?? [],
    errors: data?.errors ?? [],
    finance_error: data?.finance_error ?? null,
    total_amount: data?.total_amount ?? null,
    total_adjusted: data?.total_adjusted ?? false,
  };
}
