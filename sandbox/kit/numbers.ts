/** A quantity as the server keeps it. */
export const roundThousandths = (quantity: number) => Math.round(quantity * 1000) / 1000;
