/** A value in a file's table. */
export type Cell = string | number | null | undefined;

const wholeOrDecimal = /^[+-]?(0|[1-9]\d{0,14})(\.\d{1,12})?$/;

/** A text that reads as a number, as that number. Codes such as "0071" or the digits of a SIM card stay texts. */
export const readCell = (text: string): Cell => (wholeOrDecimal.test(text) ? Number(text) : text);
