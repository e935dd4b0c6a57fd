/** The server's ids are texts without a meaning of their own. */
export type Id = string;

export type { Kopecks, Roubles } from '@/core/text/numbers';

/** YYYY-MM-DD */
export type IsoDate = string;
/** YYYY-MM-DDTHH:MM:00, without a zone. */
export type LocalDateTime = string;

/** What holds stock: a warehouse, or a work object. */
export type PlaceType = 'warehouse' | 'object';

/** Who gets goods, money or a tool: an off-staff worker, a user, or a counterparty. */
export type RecipientType = 'worker' | 'user' | 'counterparty';
