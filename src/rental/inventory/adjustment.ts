/** What may stand in the counter while somebody types. Without the marks in "1 200", its digits would close up. */
export const isAdjustmentText = (text: string) => /^(?:-?|0|-?[1-9][\d.,'’\s]*)$/.test(text);

/** Stock is counted in whole units. */
export const amountOf = (text: string) => Math.trunc(Number(text)) || 0;

export function isValidAdjustment(text: string, stock_in_hand: number) {
  const amount = amountOf(text);
  return Number.isSafeInteger(amount) && (amount > 0 || (amount < 0 && stock_in_hand + amount >= 0));
}
