import type { ReactNode } from "react";

/** What a screen reader calls a control from the words beside or within it, where no label element does. */
export const spokenLabel = (...words: ReactNode[]) =>
  words.filter((word) => typeof word === "string").join(" ") || undefined;
