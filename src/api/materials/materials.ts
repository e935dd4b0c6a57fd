import { toggle } from '@/api/common/toggle';
import type { Id, IsoDate } from '@/api/common/types';
import { upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing, asRecord } from '@/core/server/reply';

/** The units that are offered; a material may have another one. */
export const UNITS = ['шт', 'кг', 'т', 'м', 'м²', 'м³', 'л', 'рулон', 'упак', 'компл', 'пара'] as const;

export interface MaterialFields {
  title: string;
  unit?: string | null;
  comment?: string | null;
  /** The supplier's article. */
  article?: string | null;
  photo_url?: string | null;
  certificate_number?: string | null;
  certificate_valid_until?: IsoDate | null;
  certificate_url?: string | null;
  /** Below it the material counts as running low. */
  min_quantity?: number | null;
}

export interface Material extends MaterialFields {
  id: Id;
  is_archived?: boolean;
  /** All that the organization has of it, wherever it lies. */
  total_balance?: number | null;
}

interface WarehouseFields {
  title: string;
  address?: string | null;
  comment?: string | null;
}

export interface Warehouse extends WarehouseFields {
  id: Id;
  is_archived?: boolean;
  /** The one that holds goods bought for a sale on their way to the buyer. */
  is_transit?: boolean;
  responsible_user_name?: string | null;
}

export const getMaterials = remembered((org: Id, archived: boolean = false) =>
  api.get(path`organizations/${org}/materials/`, { params: { archived } }).then(asList<Material>),
);

export const createMaterial = (org: Id, body: MaterialFields) =>
  api.post<Material>(path`organizations/${org}/materials/`, body, { waits: 'Материал' }).then(asCreated);

export const updateMaterial = (org: Id, id: Id, body: MaterialFields) =>
  api.patch(path`organizations/${org}/materials/${id}`, body, { waits: 'Материал' }).then(asNothing);

export const archiveMaterial = (org: Id, id: Id, archive: boolean) =>
  toggle(path`organizations/${org}/materials/${id}`, 'archive', archive, 'Материал');

/** A file that the server has not named would be lost with the next save of the material. */
async function uploadedUrl(url: string, file: LocalFile) {
  const { data } = await upload<{ url?: string } | null>(url, file);
  if (!data?.url) throw new Error('Сервер не вернул адрес файла');
  return data.url;
}

export const uploadMaterialPhoto = (org: Id, file: LocalFile) =>
  uploadedUrl(path`organizations/${org}/materials/uploads/photo`, file);

export const uploadMaterialCertificate = (org: Id, file: LocalFile) =>
  uploadedUrl(path`organizations/${org}/materials/uploads/certificate`, file);

export const getWarehouses = remembered((org: Id, archived: boolean = false, include_transit: boolean = false) =>
  api
    .get(path`organizations/${org}/materials/warehouses`, { params: { archived, include_transit } })
    .then(asList<Warehouse>),
);

/** The active ones with the transit warehouse. */
export const getWarehousesWithTransit = remembered((org: Id) => getWarehouses(org, false, true), {
  of: getWarehouses,
  has: ({ is_transit }) => !is_transit,
});

export const getWarehouse = (org: Id, id: Id) =>
  api.get<Warehouse>(path`organizations/${org}/materials/warehouses/${id}`).then(asRecord);

/** Asking for it makes the server open the transit warehouse where there is none yet. */
export const getTransitLocation = (org: Id) =>
  api.get<Warehouse>(path`organizations/${org}/materials/transit-location`).then(asRecord);

export const createWarehouse = (org: Id, body: WarehouseFields) =>
  api.post<Warehouse>(path`organizations/${org}/materials/warehouses`, body, { waits: 'Склад' }).then(asCreated);

export const updateWarehouse = (org: Id, id: Id, body: WarehouseFields) =>
  api.patch(path`organizations/${org}/materials/warehouses/${id}`, body, { waits: 'Склад' }).then(asNothing);

export const archiveWarehouse = (org: Id, id: Id, archive: boolean) =>
  toggle(path`organizations/${org}/materials/warehouses/${id}`, 'archive', archive, 'Склад');
