import type { Id } from '@/api/common/types';
import type { DeliveryMode, DeliveryPayload } from '@/api/stock/delivery';
import { parseNumber } from '@/core/text/parse';
import { readNumber } from '@/core/text/read';
import { parseRecipient, type RecipientRef } from '@/ui/pickers/recipientRefs';

/** The delivery of a sale as it is edited; its texts hold what was typed. */
export interface DeliveryDraft {
  enabled: boolean;
  mode: DeliveryMode;
  includeInPrice: boolean;
  equipmentId: Id | null;
  equipmentTitle: string;
  driverRecipient: RecipientRef | null;
  /** The name of a driver who is in no list. */
  driverExternal: string;
  carrierId: Id | null;
  routeText: string;
  distanceKm: string;
  workedHours: string;
  /** What it costs the organization. */
  cost: string;
  /** What the buyer is charged. */
  price: string;
  rentalContractId: Id | null;
  documentNumber: string;
  comment: string;
}

export const EMPTY_DELIVERY: DeliveryDraft = {
  enabled: false,
  mode: 'own',
  includeInPrice: false,
  equipmentId: null,
  equipmentTitle: '',
  driverRecipient: null,
  driverExternal: '',
  carrierId: null,
  routeText: '',
  distanceKm: '',
  workedHours: '',
  cost: '',
  price: '',
  rentalContractId: null,
  documentNumber: '',
  comment: '',
};

/** A pickup costs nothing, and a rented machine is charged by its rental acts. */
export const carriesMoney = (mode: DeliveryMode) => mode === 'own' || mode === 'hired';

const numberOf = (text: string) => parseNumber(text) ?? null;
const textOf = (text: string) => text.trim() || null;

export function buildDeliveryPayload(draft: DeliveryDraft): DeliveryPayload | null {
  if (!draft.enabled) return null;
  const { mode } = draft;
  const driver = parseRecipient(draft.driverRecipient);
  const driver_name = driver ? null : textOf(draft.driverExternal);
  return {
    mode,
    include_in_price: draft.includeInPrice,
    equipment_id: draft.equipmentId || null,
    equipment_title: textOf(draft.equipmentTitle),
    driver_type: driver?.type ?? (driver_name ? 'external' : null),
    driver_id: driver?.id ?? null,
    driver_name,
    carrier_counterparty_id: mode === 'hired' ? draft.carrierId : null,
    route_text: textOf(draft.routeText),
    distance_km: numberOf(draft.distanceKm),
    worked_hours: numberOf(draft.workedHours),
    cost_amount: carriesMoney(mode) ? numberOf(draft.cost) : null,
    // Included in the goods' price its field is hidden and unchecked, so a wrong one is left out here.
    price_amount: carriesMoney(mode) ? (readNumber(draft.price, '').value ?? null) : null,
    rental_contract_id: mode === 'rental' ? draft.rentalContractId : null,
    document_number: textOf(draft.documentNumber),
    comment: textOf(draft.comment),
  };
}

/** Only the fields on show are asked: a hidden one could not be put right. */
function numberError({ mode, includeInPrice, cost, price, distanceKm, workedHours }: DeliveryDraft) {
  const readings = [
    readNumber(cost, mode === 'hired' ? 'Оплата перевозчику' : 'Затраты на доставку'),
    readNumber(includeInPrice ? '' : price, 'Стоимость доставки покупателю'),
    readNumber(distanceKm, 'Км'),
    readNumber(workedHours, 'Часы'),
  ];
  return readings.find(({ error }) => error)?.error ?? null;
}

/** The first reason why the delivery can't be saved, or null. */
export function validateDelivery(draft: DeliveryDraft): string | null {
  const { enabled, mode } = draft;
  if (!enabled) return null;
  if (mode === 'hired' && !draft.carrierId) return 'Наёмный транспорт: выберите перевозчика';
  if (mode === 'rental' && !draft.rentalContractId) return 'Аренда: выберите действующий договор покупателя';
  if (carriesMoney(mode)) return numberError(draft);
  if (numberOf(draft.price) || numberOf(draft.cost))
    return mode === 'pickup'
      ? 'Самовывоз: стоимость доставки не заполняется'
      : 'Аренда: суммы начисляются актами аренды, поля должны быть пустыми';
  return draft.includeInPrice ? 'Для самовывоза и аренды доставка не включается в цену товара' : null;
}
