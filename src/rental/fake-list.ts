import { act, fireEvent } from "@testing-library/react";
import { textsOf } from "@/kit/fake-user";

/** For tests: presses what adds to a list, whatever it is called. */
export const pressAdd = () =>
  act(async () => void fireEvent.click(document.querySelector(".list-page-add button, .open-pop-list-btn")!));

/** For tests: what a list has under this title, row by row. */
export const column = (title: string) =>
  textsOf(`.ant-table-row > td:nth-child(${textsOf("th").indexOf(title) + 1})`);
