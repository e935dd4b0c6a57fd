import type { Id } from '@/api/common/types';
import { addressOf } from '@/core/screen/addresses';
import { firstParam } from '@/ui/hooks/useParams';

export const EQUIPMENT_TABS = [
  { value: 'list', label: 'Техника' },
  { value: 'movements', label: 'Движения' },
  { value: 'readings', label: 'Показания' },
  { value: 'reports', label: 'Рапорты' },
  { value: 'fuel', label: 'ГСМ' },
  { value: 'maintenance', label: 'ТО' },
  { value: 'rental', label: 'Аренда' },
  { value: 'analytics', label: 'Аналитика' },
] as const;

const EQUIPMENT_ACTIONS = ['movement', 'reading', 'report', 'refill', 'maintenance', 'rental'] as const;

export type EquipmentTab = (typeof EQUIPMENT_TABS)[number]['value'];
type EquipmentAction = (typeof EQUIPMENT_ACTIONS)[number];

/** How another screen opens this one: on a tab, for one machine, with a form already open. */
export interface EquipmentDeepLink {
  tab: EquipmentTab | null;
  equipmentId: Id | null;
  action: EquipmentAction | null;
}

export const equipmentHref = (tab: EquipmentTab, equipmentId: Id, action?: EquipmentAction) =>
  addressOf('/equipment', { tab, equipment_id: equipmentId, action });

export const parseEquipmentParams = (query: Record<string, string | string[] | undefined>): EquipmentDeepLink => ({
  tab: EQUIPMENT_TABS.find(({ value }) => value === firstParam(query.tab))?.value ?? null,
  equipmentId: firstParam(query.equipment_id) || null,
  action: EQUIPMENT_ACTIONS.find((action) => action === firstParam(query.action)) ?? null,
});

/** Tells one link from another; none for a link that asks for nothing, as an action alone does. */
export const linkKey = ({ tab, equipmentId, action }: EquipmentDeepLink) =>
  tab || equipmentId ? [tab, equipmentId, action].join('|') : undefined;

const OWN_FORMS: { [tab in EquipmentTab]?: EquipmentAction } = {
  reports: 'report',
  fuel: 'refill',
  maintenance: 'maintenance',
};

/** Whether the link asks for the form that this tab opens itself. */
export const asksForForm = ({ action }: EquipmentDeepLink, tab: EquipmentTab) => action === OWN_FORMS[tab];
