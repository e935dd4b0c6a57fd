import { toggle } from '@/api/common/toggle';
import type { Id, LocalDateTime, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing, asRecord } from '@/core/server/reply';

/** In the order of the menus. */
export const EQUIPMENT_MOVEMENT_LABELS = {
  receipt: 'Поступление',
  transfer: 'Перемещение',
  to_repair: 'В ремонт',
  from_repair: 'Из ремонта',
  rental_out: 'В аренду',
  rental_return: 'Из аренды',
  write_off: 'Списание',
  sale: 'Продажа',
};

/** In the order of the menus. */
export const EQUIPMENT_MOVEMENT_TYPES = Object.keys(EQUIPMENT_MOVEMENT_LABELS);

export const OWNERSHIP_LABELS = { own: 'Собственная', rented: 'Наёмная' };

export const METER_LABELS = { hours: 'Моточасы', mileage: 'Пробег' };

export const EQUIPMENT_STATUS_LABELS = {
  in_stock: 'На складе',
  in_work: 'В работе',
  in_repair: 'В ремонте',
  rented_out: 'В аренде',
  retired: 'Списан/продан',
};

export interface EquipmentBody {
  title: string;
  inventory_number: string | null;
  category: string | null;
  model?: string | null;
  registration_number?: string | null;
  serial_number?: string | null;
  year_of_manufacture?: number | null;
  /** A key of OWNERSHIP_LABELS. */
  ownership?: string;
  /** May be rented out. */
  rental_available: boolean;
  purchase_price?: Roubles | null;
  comment?: string | null;
}

/** A machine of the fleet, own or hired. */
export interface Equipment extends EquipmentBody {
  id: Id;
  /** A key of EQUIPMENT_STATUS_LABELS; the server sets it from the movements. */
  status?: string;
  is_archived?: boolean;
  photo_url?: string | null;
  documents_count?: number;
  /** The fuel it takes, a material. */
  fuel_material_id?: Id | null;
  /** "warehouse" or "object". */
  current_location_type?: string | null;
  current_location_id?: Id | null;
  current_location_name?: string | null;
  current_holder_name?: string | null;
  responsible_user_name?: string | null;
  owner_counterparty_name?: string | null;
}

interface LatestReading {
  value: number;
  /** A key of METER_LABELS. */
  meter_type?: string;
  reading_date: string;
}

export interface EquipmentCard extends Equipment {
  latest_hours?: LatestReading | null;
  latest_distance?: LatestReading | null;
}

export interface EquipmentMovementPayload {
  equipment_id: Id;
  /** One of EQUIPMENT_MOVEMENT_TYPES. */
  movement_type: string;
  movement_date: LocalDateTime | null;
  from_location_type: string | null;
  from_location_id: Id | null;
  to_location_type: string | null;
  to_location_id: Id | null;
  /** Who rents the machine or buys it. */
  counterparty_id: Id | null;
  comment: string | null;
  /** Only for the types of movement that cost money. */
  price?: Roubles | null;
  amount?: Roubles | null;
}

export interface EquipmentMovement {
  id: Id;
  equipment_id: Id;
  equipment_title?: string | null;
  movement_type: string;
  movement_date?: LocalDateTime | null;
  from_location_name?: string | null;
  to_location_name?: string | null;
  counterparty_name?: string | null;
  price?: Roubles | null;
  amount?: Roubles | null;
  comment?: string | null;
}

interface MeterReadingBody {
  equipment_id: Id;
  /** A key of METER_LABELS. */
  meter_type: string;
  value: number;
  reading_date: LocalDateTime;
  comment: string | null;
}

export interface MeterReading {
  id: Id;
  meter_type: string;
  value: number;
  reading_date: LocalDateTime;
  event?: string | null;
  is_cancelled?: boolean;
}

interface EquipmentFilter {
  archived?: boolean;
  search?: string;
  ownership?: string;
  equipment_status?: string;
}

/** What the lists of one machine's records are asked with. */
export interface EquipmentQuery {
  equipment_id?: Id;
  limit?: number;
}

export const getEquipment = remembered((org: Id, params: EquipmentFilter = {}) =>
  api.get(path`organizations/${org}/equipment/`, { params }).then(asList<Equipment>),
);

export const getEquipmentCard = (org: Id, id: Id) =>
  api.get<EquipmentCard>(path`organizations/${org}/equipment/${id}/card`).then(asRecord);

export const createEquipment = (org: Id, body: EquipmentBody) =>
  api.post<Equipment>(path`organizations/${org}/equipment/`, body, { waits: 'Техника' }).then(asCreated);

export const updateEquipment = (org: Id, id: Id, body: EquipmentBody | Pick<EquipmentBody, 'rental_available'>) =>
  api.patch(path`organizations/${org}/equipment/${id}`, body, { waits: 'Техника' }).then(asNothing);

export const archiveEquipment = (org: Id, id: Id, archive: boolean) =>
  toggle(path`organizations/${org}/equipment/${id}`, 'archive', archive, 'Техника');

export const getEquipmentMovements = (org: Id, params: EquipmentQuery = {}) =>
  api.get(path`organizations/${org}/equipment/movements`, { params }).then(asList<EquipmentMovement>);

/** A machine stands where its last movement took it, so none goes past one that waits; nor does a reading. */
const SAME_MACHINE = [{ what: ['Движение техники', 'Показание счётчика'], same: ['equipment_id'] }];

export const postEquipmentMovement = (org: Id, body: EquipmentMovementPayload) =>
  api
    .post(path`organizations/${org}/equipment/movements`, body, { waits: 'Движение техники', after: SAME_MACHINE })
    .then(asNothing);

export const getMeterReadings = (org: Id, equipment_id?: Id, meter_type?: string, limit?: number) =>
  api
    .get(path`organizations/${org}/equipment/meter-readings`, { params: { equipment_id, meter_type, limit } })
    .then(asList<MeterReading>);

export const postMeterReading = (org: Id, body: MeterReadingBody) =>
  api
    .post(path`organizations/${org}/equipment/meter-readings`, body, {
      waits: 'Показание счётчика',
      after: SAME_MACHINE,
    })
    .then(asNothing);

export const cancelMeterReading = (org: Id, id: Id, reason: string) =>
  api.post(path`organizations/${org}/equipment/meter-readings/${id}/cancel`, { reason }).then(asNothing);

export const getLatestReadings = (org: Id, equipment_id: Id) =>
  api
    .get<Pick<EquipmentCard, 'latest_hours' | 'latest_distance'>>(
      path`organizations/${org}/equipment/meter-readings/latest`,
      { params: { equipment_id } },
    )
    .then(({ data }) => data || {});
