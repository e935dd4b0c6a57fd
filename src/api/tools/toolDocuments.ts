/*
 * Lists, uploads, renames and deletes the files attached to a tool, and builds the address that
 * opens one. Listing and uploading go by the tool's id; the rest need only the document's own.
 */
import type { Id } from '@/api/common/types';
import { retitle, upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { SERVER_URL } from '@/core/server/config';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asArray, asCreated, asNothing } from '@/core/server/reply';

type ToolDocumentKind = 'photo' | 'certificate' | 'other';

export interface ToolDocument {
  id: Id;
  tool_id?: Id;
  kind: ToolDocumentKind;
  title?: string | null;
  source_file_name?: string | null;
  /** A media path, for `mediaUrl`. */
  source_file_url?: string | null;
}

/**
 * Takes a bare array only: a reply such as `{ items: [...] }` gives an empty list.
 */
export const getToolDocuments = (tool_id: Id, kind?: ToolDocumentKind) =>
  api.get('tool_documents/', { params: { tool_id, kind } }).then(asArray<ToolDocument>);

export const uploadToolDocument = (
  tool_id: Id,
  file: LocalFile,
  kind: ToolDocumentKind = 'photo',
  title?: string | null,
) => upload<ToolDocument>('tool_documents/', file, { fields: { tool_id, kind, title } }).then(asCreated);

export const renameToolDocument = (id: Id, title: string) => retitle(path`tool_documents/${id}`, title);

export const deleteToolDocument = (id: Id) =>
  api.delete(path`tool_documents/${id}`, { waits: 'Документ' }).then(asNothing);

/**
 * Makes no request. The id is escaped, so `a/b` becomes `a%2Fb` and stays one segment of the
 * address.
 */
export const toolDocumentUrl = ({ id }: Pick<ToolDocument, 'id'>) => `${SERVER_URL}${path`tool_documents/${id}/file`}`;
