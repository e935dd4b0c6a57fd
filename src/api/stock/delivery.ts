import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asArray } from '@/core/server/reply';

export const DELIVERY_MODE_LABELS = {
  own: 'Свой транспорт',
  hired: 'Наёмный транспорт',
  pickup: 'Самовывоз покупателем',
  rental: 'Своя техника в аренде',
};

export type DeliveryMode = keyof typeof DELIVERY_MODE_LABELS;

/** How sold goods reach the buyer. */
export interface DeliveryPayload {
  mode: DeliveryMode;
  /** The goods' price contains it; the buyer doesn't pay it apart. */
  include_in_price: boolean;
  equipment_id: Id | null;
  equipment_title: string | null;
  driver_type: 'worker' | 'user' | 'counterparty' | 'external' | null;
  driver_id: Id | null;
  /** Of a driver who is in no list. */
  driver_name: string | null;
  carrier_counterparty_id: Id | null;
  route_text: string | null;
  distance_km: number | null;
  worked_hours: number | null;
  cost_amount: Roubles | null;
  price_amount: Roubles | null;
  rental_contract_id: Id | null;
  document_number: string | null;
  comment: string | null;
}

/** A delivery as the server gives it back. */
export interface Delivery extends DeliveryPayload {
  vat_rate?: number | null;
  finance_status?: FinanceStatus | null;
  carrier_counterparty_name?: string | null;
  rental_contract_number?: string | null;
}

/** How far the money of a sale or a delivery has been posted. */
export type FinanceStatus = 'none' | 'pending' | 'posted' | 'partial' | 'failed';

export interface DeliveryEquipment {
  id: Id;
  title: string;
  inventory_number?: string | null;
}

export interface DeliveryRentalContract {
  id: Id;
  number: string;
  equipment_title?: string | null;
  date_from?: IsoDate | null;
}

export const getDeliveryEquipment = remembered((org: Id) =>
  api.get(path`organizations/${org}/materials/references/equipment`).then(asArray<DeliveryEquipment>),
);

export const getDeliveryRentalContracts = (org: Id, counterparty_id?: Id) =>
  api
    .get(path`organizations/${org}/materials/references/rental-contracts`, {
      params: { counterparty_id, contract_status: 'active' },
    })
    .then(asArray<DeliveryRentalContract>);
