import type { Id } from '@/api/common/types';
import { retitle, upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { SERVER_URL } from '@/core/server/config';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asArray, asCreated, asNothing } from '@/core/server/reply';

export interface EquipmentDocument {
  id: Id;
  title?: string | null;
  source_file_name?: string | null;
  /** A media path, for `mediaUrl`. */
  source_file_url?: string | null;
}

export const getEquipmentDocuments = (org: Id, equipmentId: Id) =>
  api.get(path`organizations/${org}/equipment/${equipmentId}/documents`).then(asArray<EquipmentDocument>);

export const uploadEquipmentDocument = (org: Id, equipmentId: Id, file: LocalFile, title?: string | null) =>
  upload<EquipmentDocument>(path`organizations/${org}/equipment/${equipmentId}/documents`, file, {
    fields: { title },
  }).then(asCreated);

export const renameEquipmentDocument = (org: Id, equipmentId: Id, id: Id, title: string) =>
  retitle(path`organizations/${org}/equipment/${equipmentId}/documents/${id}`, title);

export const deleteEquipmentDocument = (org: Id, equipmentId: Id, id: Id) =>
  api
    .delete(path`organizations/${org}/equipment/${equipmentId}/documents/${id}`, { waits: 'Документ' })
    .then(asNothing);

export const equipmentDocumentUrl = (org: Id, equipmentId: Id, id: Id) =>
  `${SERVER_URL}${path`organizations/${org}/equipment/${equipmentId}/documents/${id}/file`}`;
