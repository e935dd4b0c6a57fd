/*
 * Gathers what differs between renting machines out and hiring them in, so that other code can
 * look up wording and act requests by side instead of branching. SIDES has the same keys under
 * both sides, and a key added to one is needed in the other as well.
 */
import type { Id } from '@/api/common/types';
import {
  confirmHireAct,
  downloadHireActPdf,
  getHireActs,
  type HireAct,
  type HireContract,
  postHireActToFinance,
} from '@/api/equipment/hires';
import {
  confirmRentalAct,
  downloadRentalActPdf,
  getRentalAct,
  postRentalActToFinance,
  type RentalAct,
  type RentalContract,
} from '@/api/equipment/rentals';

/** Own machines rented out, or machines hired in. */
export type Side = 'rental' | 'hire';

/** A record of either side: what the other side alone has is missing. */
export type Contract = RentalContract & HireContract;
/**
 * The type claims the fields of both sides at once, so the compiler doesn't point out a field that
 * belongs to the other side alone.
 */
export type Act = RentalAct & HireAct;

/**
 * The values have to match the keys of SIDES; "as const" keeps them as literals instead of
 * widening them to string.
 */
export const SIDE_OPTIONS = [
  { value: 'rental', label: 'Сдаём в аренду' },
  { value: 'hire', label: 'Нанимаем технику' },
] as const;

export const SIDES = {
  rental: {
    contract: 'Договор аренды',
    contractTitle: 'Договор аренды (сдаём свою технику)',
    firm: 'Арендатор (контрагент; физлицо тоже заводится как контрагент)',
    noMachine: 'Выберите машину',
    actTitle: 'Акт аренды за период',
    actHint: 'Акт собирается из подтверждённых рапортов техники за период.',
    posted: 'Доход проведён в финансы',
    readAct: getRentalAct,
    confirmAct: confirmRentalAct,
    postAct: postRentalActToFinance,
    downloadAct: downloadRentalActPdf,
  },
  hire: {
    contract: 'Договор найма',
    contractTitle: 'Договор найма (нанимаем технику)',
    firm: 'Поставщик (контрагент)',
    noMachine: 'Укажите технику',
    actTitle: 'Акт найма за период',
    actHint: 'Акт собирается из принятых работ наёмной техники за период.',
    posted: 'Расход проведён в финансы',
    // Searches the whole list of the organization's hire acts, without a machine filter, and
    // yields undefined if the id isn't there.
    readAct: async (org: Id, id: Id) => (await getHireActs(org)).find((act) => act.id === id),
    confirmAct: confirmHireAct,
    postAct: postHireActToFinance,
    downloadAct: downloadHireActPdf,
  },
};
