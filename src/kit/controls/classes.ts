/** One class attribute from those that hold. */
export const classes = (...names: (string | false | null | undefined)[]) => names.filter(Boolean).join(" ");
