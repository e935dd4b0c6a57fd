/** The server's ids are texts without a meaning of their own. */
export type Id = string;

/** Amounts on documents. */
export type Roubles = number;
/** Amounts in the money ledger. */
export type Kopecks = number;

/** YYYY-MM-DD */
export type IsoDate = string;
/** YYYY-MM-DDTHH:MM:00, without a zone. */
export type LocalDateTime = string;

/** What holds stock: a warehouse, or a work object. */
export type PlaceType = 'warehouse' | 'object';

/** Who gets goods, money or a tool: an off-staff worker, a user, or a counterparty. */
export type RecipientType = 'worker' | 'user' | 'counterparty';
