/** The platform counts and bills whole numbers, which is said before it cuts one off. One that is stored otherwise may stay. */
export const wholeProblem = (value = 0, stored?: number, text = "Whole numbers only") =>
  Number.isInteger(value) || value === stored ? undefined : text;
