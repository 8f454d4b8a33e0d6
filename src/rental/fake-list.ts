import { textsOf } from "@/kit/fake-user";

/** For tests: what a list has under this title, row by row. */
export const column = (title: string) =>
  textsOf(`.ant-table-row > td:nth-child(${textsOf("th").indexOf(title) + 1})`);
