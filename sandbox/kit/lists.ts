/** The page of a list that was asked for. */
export const pageOf = <T>(rows: T[], { limit, offset = '0' }: Record<string, string>) =>
  rows.slice(Number(offset), limit ? Number(offset) + Number(limit) : undefined);

/** Whether a day lies in the asked period; both of its ends belong to it. */
export const inPeriod = (date: unknown, from = '', to = '9') =>
  String(date).slice(0, 10) >= from && String(date).slice(0, 10) <= to;
