/*
 * Fits the files of a tool to the shared documents section: which requests read, upload and remove
 * them, which sources can be picked, and how a file is captioned. The list and its queue belong to
 * the caller, which passes TOOL_DOCUMENT_CALLS to useDocuments and hands the result to
 * ToolDocuments.
 */
import {
  deleteToolDocument,
  getToolDocuments,
  type ToolDocument,
  toolDocumentUrl,
  uploadToolDocument,
} from '@/api/tools/toolDocuments';
import { type DocumentSource, DocumentsSection, photoSources } from '@/ui/files/DocumentsSection';
import { pickDocumentFile } from '@/ui/files/fileSources';
import type { DocumentCalls, Documents } from '@/ui/files/useDocuments';

type Kind = ToolDocument['kind'];

/**
 * The shared calls pass an organization first, which these requests don't need; removal needs only
 * the id of the document, so the tool is ignored too.
 */
export const TOOL_DOCUMENT_CALLS: DocumentCalls<ToolDocument, Kind> = {
  read: (_, toolId) => getToolDocuments(toolId),
  upload: (_, toolId, file, kind) => uploadToolDocument(toolId, file, kind, file.fileName),
  remove: (_, __, { id }) => deleteToolDocument(id),
};

/**
 * The extra of each source is the kind sent with the upload, so it must be a kind that
 * ToolDocument allows.
 */
const SOURCES: DocumentSource<Kind>[] = [
  ...photoSources<Kind>('photo'),
  { label: 'Сертификат/паспорт', icon: 'certificate-outline', pick: pickDocumentFile, extra: 'certificate' },
  { label: 'Другой файл', icon: 'paperclip', pick: pickDocumentFile, extra: 'other' },
];

/**
 * Photos have no entry on purpose of the fallback: a kind not found here is captioned "Фото".
 */
const KIND_LABELS: Record<string, string> = { certificate: 'Сертификат/паспорт', other: 'Документ' };

export function ToolDocuments({ documents }: { documents: Documents<ToolDocument, Kind> }) {
  return (
    <DocumentsSection
      title="Фото и документы"
      emptyText="Фото и документы не прикреплены"
      documents={documents}
      sources={SOURCES}
      subtitleOf={({ kind }) => KIND_LABELS[kind] ?? 'Фото'}
      urlOf={toolDocumentUrl}
      hasPreview={({ kind }) => kind === 'photo'}
    />
  );
}
