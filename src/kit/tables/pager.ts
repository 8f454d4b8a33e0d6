import type { PaginationProps } from "antd";
import { leftByTab } from "@/kit/controls/Select";

type RangeText = NonNullable<PaginationProps["showTotal"]>;

/** "21-40 of 57 items", in the words of the caller. */
export const rangeText =
  (joint = "-", of = "of", items = "items"): RangeText =>
  (total, [from, upto]) =>
    `${from}${joint}${upto} ${of} ${total} ${items}`;

/** How all tables page. */
export const pagerLook = {
  // A list of sizes needs no search, and on a phone a search opens the keyboard.
  showSizeChanger: { showSearch: false, ...leftByTab },
  showQuickJumper: true,
  showTotal: rangeText(),
} satisfies PaginationProps;
