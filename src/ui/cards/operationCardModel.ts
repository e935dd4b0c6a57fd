import { NONE } from '@/core/text/format';
import type { BadgeTone } from '@/ui/controls/Badge';
import type { IconName } from '@/ui/controls/Icon';

/** What an entity card shows. Each area builds it from its own records; `OperationCard` draws it. */
export interface OperationCardModel {
  title: string;
  subtitle?: string | null;
  badge?: CardBadge | null;
  amount?: CardAmount | null;
  sections: CardSection[];
  actions?: CardAction[] | null;
  note?: string | null;
}

export interface CardBadge {
  label: string;
  tone: BadgeTone;
}

export interface CardAmount {
  /** In roubles. Beside a sign only its size counts. */
  value: number;
  sign: -1 | 0 | 1;
  caption?: string | null;
}

export interface CardSection {
  /** Unique within the card. */
  key: string;
  title: string;
  icon?: IconName;
  /** False: always open. */
  collapsible?: boolean;
  /** False: starts closed. */
  defaultOpen?: boolean;
  rows: CardRow[];
}

export interface CardRow {
  label: string;
  /** Missing: the record doesn't know this field, and the row is left out unless it links. */
  value?: string | null;
  /** Stands in place of an empty value. */
  emptyText?: string;
  /** Makes the row a link to this screen. */
  href?: string;
  /** Makes the row a link that runs this in place of opening `href`. */
  onPress?: () => unknown;
  tone?: 'danger' | 'primary' | 'muted' | 'success';
  icon?: IconName;
}

export interface CardAction {
  /** Unique within the card. */
  key: string;
  label: string;
  icon?: IconName;
  tone?: 'primary' | 'danger' | 'neutral';
  disabled?: boolean;
  loading?: boolean;
  onPress: () => unknown;
}

export const isLink = ({ href, onPress }: CardRow) => Boolean(href || onPress);

export const shownRows = ({ rows }: CardSection) => rows.filter((row) => row.value !== undefined || isLink(row));

export const rowText = ({ value, emptyText }: CardRow) => value || emptyText || NONE;

export function amountText({ value, sign }: CardAmount): string {
  const prefix = { '-1': '− ', 0: '', 1: '+ ' }[sign];
  const number = (sign ? Math.abs(value) : Number(value)).toLocaleString('ru-RU', {
    minimumFractionDigits: 2,
    maximumFractionDigits: 2,
  });
  return `${prefix}${number} ₽`;
}
