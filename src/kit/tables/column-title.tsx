import type { ReactNode } from "react";
import { FormattedText } from "@/kit/text/FormattedText";

/** Titles hold names of parameters, such as "PM<sub>2.5</sub>". */
export const columnTitle = (title: ReactNode) =>
  typeof title === "string" ? <FormattedText text={title} /> : title;
