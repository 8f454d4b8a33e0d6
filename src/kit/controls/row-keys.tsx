import { type FormEvent, type KeyboardEvent, type ReactElement, useRef } from "react";
import type { SelectProps } from "antd";
import { notifyUser } from "@/kit/feedback/notify-user";

/** Tab leaves the list, and what is chosen, as they are: it never reaches the control, only the browser. */
export const leftByTab = {
  onKeyDownCapture: (event: KeyboardEvent) => {
    if (event.key === "Tab") event.stopPropagation();
  },
};

/** What was typed or scanned can't be chosen, and nothing else is in its place. */
export function refuseTyped(event: KeyboardEvent, why = "is not in this list") {
  const field = event.target as HTMLInputElement;
  event.stopPropagation();
  notifyUser("error", `"${field.value.trim()}" ${why}.`);
  if (event.key !== "Enter") return;
  // It would send a form.
  event.preventDefault();
  // The next scan replaces the text, also after another press into the field.
  field.select();
  field.addEventListener("click", () => setTimeout(() => field.select()), { once: true });
}

/**
 * To the library, Tab and Enter choose whatever row is marked: the one that the mouse rests on, or merely the
 * first. Here Tab chooses only what somebody has gone to with the arrow keys or by typing, and always goes on.
 */
export function useRowKeys(
  {
    mode,
    onOpenChange,
    popupRender = (list) => list,
  }: Pick<SelectProps, "mode" | "onOpenChange" | "popupRender">,
  /** The key follows a typed text: stopped here, it chooses no row. */
  onTyped: (event: KeyboardEvent<HTMLElement>) => void,
  /** Whether the text counts as typed from the start. */
  atRest?: "text",
) {
  const rowMeantBy = useRef<"arrow" | "text" | undefined>(atRest);
  const tabChooses = (typed: string) => {
    if (!mode) return Boolean(rowMeantBy.current);
    // Of several, the row that an arrow key has led to may be chosen, and would go. After a choice the text is gone,
    // and what was typed as a tag is one already.
    return mode === "multiple" && rowMeantBy.current === "text" && typed !== "";
  };
  return {
    onKeyDownCapture: (event: KeyboardEvent<HTMLElement>) => {
      const { key, target, currentTarget, nativeEvent } = event;
      const { value } = target as HTMLInputElement;
      // Tab doesn't reach the button.
      if (key === "Delete" && !mode && !value)
        currentTarget.querySelector<HTMLElement>(".ant-select-clear")?.click();
      if (key === "ArrowDown" || key === "ArrowUp") {
        // The first press only opens the list.
        if ((target as Element).getAttribute("aria-expanded") === "true") rowMeantBy.current = "arrow";
      } else if (key === "Tab" && !tabChooses(value)) event.stopPropagation();
      else if ((key === "Tab" || key === "Enter") && !nativeEvent.isComposing) {
        if (value && rowMeantBy.current === "text") onTyped(event);
        // The library would keep the focus.
        if (key === "Tab") nativeEvent.preventDefault = () => {};
      }
    },
    onInputCapture: ({ target }: FormEvent) => {
      rowMeantBy.current = (target as HTMLInputElement).value ? "text" : atRest;
    },
    onOpenChange: (isOpen: boolean) => {
      if (!isOpen) rowMeantBy.current = atRest;
      onOpenChange?.(isOpen);
    },
    popupRender: (list: ReactElement) => (
      <div
        // The library would mark the row that the mouse lies on, whatever was typed. With a button down it scrolls.
        onMouseMoveCapture={(event) => rowMeantBy.current && !event.buttons && event.stopPropagation()}
        // Past the list's end the browser moves the page. The library would take that for a swipe back.
        onTouchMoveCapture={(event) => event.cancelable || event.stopPropagation()}
      >
        {popupRender(list)}
      </div>
    ),
  };
}
