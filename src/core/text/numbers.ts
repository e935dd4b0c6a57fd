/** The server may send a decimal as text: "12.50". */
type Decimal = number | string;

/** Roubles as whole kopecks. */
export const inKopecks = (roubles: Decimal) => Math.round(Number(roubles) * 100);

/** Roubles rounded to kopecks; a half goes up. */
export const roundKopecks = (roubles: Decimal) => inKopecks(roubles) / 100;

/** A computed quantity without the dust of floating point: 0.1 + 0.2 gives 0.3. */
export const roundQuantity = (quantity: Decimal) => Number(Number(quantity).toFixed(6));

/** Whether the server sent a number at all: 0 is one. */
export const isGiven = (value?: number | null): value is number => value !== null && value !== undefined;

type Part<Row> = (row: Row) => Decimal | null | undefined;

/** Adds up one number of each row; a missing one counts as 0. */
export const sumOf = <Row>(rows: readonly Row[], part: Part<Row>) =>
  rows.reduce((sum, row) => sum + Number(part(row) ?? 0), 0);

/** The same for roubles: rounded to kopecks once, at the end. */
export const sumRoubles = <Row>(rows: readonly Row[], part: Part<Row>) => roundKopecks(sumOf(rows, part));
