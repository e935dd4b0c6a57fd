/** A stored record: the client's own types say what each area's records hold. */
export interface Row {
  id: string;
  [field: string]: unknown;
}

/** All that the sandbox knows. Each subject declares its own records into it, in its own file. */
// biome-ignore lint/suspicious/noEmptyInterface: only an interface can be added to from other files
export interface Db {}
