/*
 * Turns what was read about one machine into the model that the card screen draws. The passport
 * and the current place are built here from the card record, while money, rent and history come
 * from the neighbouring builders. Those answer null when they have nothing to show, and the nulls
 * are filtered out at the end, so the order of the list is the order on screen. The functions keep
 * no state and send no requests.
 */
import { EQUIPMENT_STATUS_LABELS, type EquipmentCard, METER_LABELS, OWNERSHIP_LABELS } from '@/api/equipment/equipment';
import { locationHref } from '@/api/stock/places';
import { dateRu, knownMoney } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import type { CardRow, CardSection, OperationCardModel } from '@/ui/cards/operationCardModel';
import type { BadgeTone } from '@/ui/controls/Badge';
import { historySections } from './historySections';
import { articlesSection, marginAmount, moneySection, rentSection } from './moneySections';
import type { MachineRecords } from './readMachineCard';

/**
 * A status that is absent from this table gets the neutral badge.
 */
const STATUS_TONES: Record<string, BadgeTone> = {
  in_work: 'success',
  in_repair: 'warning',
  rented_out: 'primary',
  retired: 'danger',
};

/**
 * Widened to string keys so that a meter type from the server can be looked up as it is; an
 * unknown one gives undefined and the caller falls back.
 */
const METERS: Record<string, string> = METER_LABELS;

/**
 * The owner's row exists for a rented machine alone. The ownership label falls back to an empty
 * string, which lets the row's own empty text show.
 */
function passportSection(card: EquipmentCard): CardSection {
  const { year_of_manufacture, ownership, purchase_price } = card;
  return {
    key: 'registry',
    title: 'Паспорт',
    icon: 'card-account-details-outline',
    defaultOpen: true,
    collapsible: false,
    rows: [
      { label: 'Инвентарный №', value: card.inventory_number, emptyText: 'не указан' },
      { label: 'Модель', value: card.model },
      { label: 'Категория', value: card.category },
      { label: 'Госномер', value: card.registration_number },
      { label: 'Серийный №', value: card.serial_number },
      { label: 'Год выпуска', value: year_of_manufacture ? String(year_of_manufacture) : null },
      { label: 'Собственность', value: labelOf(OWNERSHIP_LABELS, ownership, ''), emptyText: 'не указана' },
      ...(ownership === 'rented' ? [{ label: 'Арендодатель', value: card.owner_counterparty_name }] : []),
      { label: 'Ответственный', value: card.responsible_user_name },
      { label: 'Стоимость покупки', value: knownMoney(purchase_price) },
      { label: 'Документов', value: String(card.documents_count ?? 0) },
    ],
  };
}

/**
 * The place takes its text from the location's name but its tone from the location's id. The hours
 * row stays without a reading and says so.
 */
function whereSection(card: EquipmentCard): CardSection {
  const { current_location_type, current_location_id, latest_hours: hours, latest_distance: distance } = card;
  const rows: CardRow[] = [
    {
      label: 'Место',
      value: card.current_location_name,
      emptyText: 'не на складе и не на объекте',
      tone: current_location_id ? 'primary' : 'muted',
      href: locationHref(current_location_type, current_location_id),
    },
    { label: 'Держатель', value: card.current_holder_name },
    {
      label: METERS[hours?.meter_type ?? ''] ?? METER_LABELS.hours,
      value: hours ? `${hours.value} · ${dateRu(hours.reading_date)}` : null,
      emptyText: 'нет показаний',
    },
  ];
  // Unlike hours, distance gets no row at all until there is a reading.
  if (distance) {
    const label = METERS[distance.meter_type ?? ''] ?? METER_LABELS.mileage;
    rows.push({ label, value: `${distance.value} км · ${dateRu(distance.reading_date)}` });
  }
  return { key: 'where', title: 'Сейчас', icon: 'map-marker-outline', defaultOpen: true, rows };
}

/**
 * Only the card is required. Without a P&L there are no money sections, no amount and no note, and
 * the rest of the card is built as usual.
 */
export function buildEquipmentCardModel(records: MachineRecords): OperationCardModel {
  const { card, pnl, rentalContracts, hireContracts, receivables } = records;
  const { title, inventory_number, category, model, status } = card;
  const sections = [
    passportSection(card),
    whereSection(card),
    ...(pnl ? [moneySection(pnl), articlesSection(pnl)] : []),
    rentSection(rentalContracts, hireContracts, receivables),
    ...historySections(records),
  ];
  return {
    title,
    subtitle: joinParts([inventory_number, category, model]) || null,
    badge: status ? { label: labelOf(EQUIPMENT_STATUS_LABELS, status), tone: STATUS_TONES[status] ?? 'neutral' } : null,
    amount: pnl ? marginAmount(pnl) : null,
    sections: sections.filter((section) => section !== null),
    note: pnl?.notes?.join(' ') || null,
  };
}
