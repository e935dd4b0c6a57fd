/** The tag exists only for the compiler: a plain number passes for any unit, one unit never for another. */
type Measured<Unit> = number & { readonly unit?: Unit };

/** Amounts on documents. */
export type Roubles = Measured<'roubles'>;
/** Amounts in the money ledger. */
export type Kopecks = Measured<'kopecks'>;

/** The server may send a decimal as text: "12.50". */
type Decimal<Value = number> = Value | string;

/** Roubles as whole kopecks. */
export const inKopecks = (roubles: Decimal<Roubles>): Kopecks => Math.round(Number(roubles) * 100);

/** Roubles rounded to kopecks; a half goes up. */
export const roundKopecks = (roubles: Decimal<Roubles>): Roubles => inKopecks(roubles) / 100;

/** A computed quantity without the dust of floating point: 0.1 + 0.2 gives 0.3. */
export const roundQuantity = (quantity: Decimal) => Number(Number(quantity).toFixed(6));

/** Whether the server sent a number at all: 0 is one. */
export const isGiven = <Value extends number>(value?: Value | null): value is Value =>
  value !== null && value !== undefined;

type Part<Row, Value> = (row: Row) => Decimal<Value> | null | undefined;

/** Adds up one number of each row, and keeps its unit; a missing one counts as 0. */
export const sumOf = <Row, Unit = never>(rows: readonly Row[], part: Part<Row, Measured<Unit>>): Measured<Unit> =>
  rows.reduce((sum, row) => sum + Number(part(row) ?? 0), 0);

/** The same for roubles: rounded to kopecks once, at the end. */
export const sumRoubles = <Row>(rows: readonly Row[], part: Part<Row, Roubles>) => roundKopecks(sumOf(rows, part));

/** The same where a part may be unknown: then the sum is so too. */
export const sumKnown = <Row>(rows: readonly Row[], part: (row: Row) => Roubles | undefined) =>
  rows.every((row) => isGiven(part(row))) ? sumRoubles(rows, part) : undefined;
