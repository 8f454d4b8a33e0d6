import {
  type ComponentType,
  type FocusEvent,
  type FormEvent,
  type KeyboardEvent,
  type ReactElement,
  useRef,
  useState,
} from "react";
// oxlint-disable-next-line eslint/no-restricted-imports -- here their Tab key is mended
import { AutoComplete as LibraryAutoComplete, Select as LibrarySelect, type SelectProps } from "antd";
import { isPhone } from "@/data/screen";
import { BackCloses } from "./BackCloses";
import { clearable } from "./clearable";
import { foldedByBack } from "./folded-by-back";

/** Tab leaves the list, and what is chosen, as they are: it never reaches the control, only the browser. */
export const leftByTab = {
  onKeyDownCapture: (event: KeyboardEvent) => {
    if (event.key === "Tab") event.stopPropagation();
  },
};

/**
 * To the library, Tab chooses whatever row is marked: the one that the mouse rests on, or merely the first.
 * Here it chooses only what somebody has gone to with the arrow keys or by typing, and always goes on.
 */
function useTabKey({ onOpenChange, popupRender = (list) => list }: SelectProps) {
  const isRowMeant = useRef(false);
  return {
    onKeyDownCapture: (event: KeyboardEvent<HTMLElement>) => {
      const { key, target, currentTarget, nativeEvent } = event;
      // Tab doesn't reach the button.
      if (key === "Delete" && !(target as HTMLInputElement).value)
        currentTarget.querySelector<HTMLElement>(".ant-select-clear")?.click();
      if (key === "ArrowDown" || key === "ArrowUp") {
        // The first press only opens the list.
        isRowMeant.current ||= (target as Element).getAttribute("aria-expanded") === "true";
      } else if (!isRowMeant.current) leftByTab.onKeyDownCapture(event);
      // The library would keep the focus.
      else if (key === "Tab") nativeEvent.preventDefault = () => {};
    },
    onInputCapture: ({ target }: FormEvent) => {
      isRowMeant.current = Boolean((target as HTMLInputElement).value);
    },
    onOpenChange: (isOpen: boolean) => {
      if (!isOpen) isRowMeant.current = false;
      onOpenChange?.(isOpen);
    },
    popupRender: (list: ReactElement) => (
      <div onMouseMove={() => (isRowMeant.current = false)}>{popupRender(list)}</div>
    ),
  };
}

function TabbedSelect({ onOpenChange, ...props }: SelectProps) {
  const [isOpen, setOpen] = useState(false);
  const noteOpen = (isOpening: boolean) => {
    setOpen(isOpening);
    onOpenChange?.(isOpening);
  };
  const giveUp = () => {
    noteOpen(false);
    // Without the focus the library closes its list.
    (document.activeElement as HTMLElement).blur();
  };
  const tabKey = useTabKey({ ...props, onOpenChange: noteOpen });
  return (
    <>
      {/* On a phone, Back is how people close a list. */}
      {(props.open ?? isOpen) && isPhone() && <BackCloses onBack={giveUp} />}
      <LibrarySelect {...props} onOpenChange={noteOpen} {...(props.mode ? leftByTab : tabKey)} />
    </>
  );
}

export const Select = ((props: SelectProps) => (
  <TabbedSelect {...props} allowClear={clearable(props.allowClear)} />
)) as typeof LibrarySelect;

const FoldedAutoComplete = foldedByBack(LibraryAutoComplete as ComponentType<SelectProps>);

function TabbedAutoComplete({ onOpenChange, onBlur, ...props }: SelectProps) {
  const [isOpen, setOpen] = useState(false);
  const noteOpen = (isOpening: boolean) => {
    setOpen(isOpening);
    onOpenChange?.(isOpening);
  };
  const leave = (event: FocusEvent<HTMLElement>) => {
    // The library tells nothing of a list that had nothing to offer: that would unfold over the next field.
    setOpen(false);
    onBlur?.(event);
  };
  const hasList = Boolean(props.options?.length || props.notFoundContent);
  return (
    <FoldedAutoComplete
      {...props}
      open={isOpen && hasList}
      onBlur={leave}
      {...useTabKey({ ...props, onOpenChange: noteOpen })}
    />
  );
}

export const AutoComplete = ((props: SelectProps) => (
  <TabbedAutoComplete {...props} allowClear={clearable(props.allowClear)} />
)) as typeof LibraryAutoComplete;
