import type { PaginationProps } from "antd";
import { isPhone } from "@/data/screen";
import { coverPage } from "@/kit/controls/covers";
import { leftByTab } from "@/kit/controls/row-keys";

type RangeText = NonNullable<PaginationProps["showTotal"]>;

/** "21-40 of 57 items", in the words of the caller. */
export const rangeText =
  (joint = "-", of = "of", items = "items"): RangeText =>
  (total, [from, upto]) =>
    `${from}${joint}${upto} ${of} ${total} ${items}`;

let uncover: (() => void) | undefined;

/** On a phone, Back closes the list of sizes, and not what lies below it. Only one is open at a time. */
function noteSizesOpen(isOpen: boolean) {
  uncover?.();
  // Without the focus the library closes its list.
  uncover = isOpen && isPhone() ? coverPage(() => (document.activeElement as HTMLElement).blur()) : undefined;
}

/** How all tables page. */
export const pagerLook = {
  // A list of sizes needs no search, and on a phone a search opens the keyboard.
  showSizeChanger: {
    showSearch: false,
    // Within the page, a phone's menu would lie over the list of a pager at its foot.
    getPopupContainer: () => document.body,
    onOpenChange: noteSizesOpen,
    ...leftByTab,
  },
  showQuickJumper: true,
  showTotal: rangeText(),
} satisfies PaginationProps;

/** How lists of cards page on a phone: arrows beside the range, which says more than the page's number. */
export const phonePagerLook = {
  className: "phone-pager",
  simple: { readOnly: true },
  showSizeChanger: pagerLook.showSizeChanger,
} satisfies PaginationProps;
