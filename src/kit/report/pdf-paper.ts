/** The measures of a PDF's pages, in millimetres. */
export interface Paper {
  width: number;
  height: number;
  /** Left and right. */
  margin: number;
  top: number;
}

/** Between two charts that stand side by side. */
export const GAP = 8;

export const paperOf = (isLandscape: boolean, isPrinted: boolean): Paper => ({
  width: isLandscape ? 297 : 210,
  height: isLandscape ? 210 : 297,
  margin: isPrinted ? 14 : 5,
  top: isPrinted ? 15 : 5,
});
