/** A value in a file's table. */
export type Cell = string | number | boolean | null | undefined;
