import {
  type ComponentType,
  type FocusEvent,
  type FormEvent,
  type KeyboardEvent,
  type ReactElement,
  useRef,
  useState,
} from "react";
// oxlint-disable-next-line eslint/no-restricted-imports -- here their keys and their search are mended
import { AutoComplete as LibraryAutoComplete, Select as LibrarySelect, type SelectProps } from "antd";
import type { RefSelectProps } from "antd/es/select";
import { isPhone } from "@/data/screen";
import { notifyUser } from "@/kit/feedback/notify-user";
import { BackCloses } from "./BackCloses";
import { clearable } from "./clearable";
import { foldedByBack } from "./folded-by-back";
import { searchByLabel } from "./options";
import { rankedBy } from "./ranking";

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
  field.addEventListener("mouseup", () => field.select(), { once: true });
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
      } else if (key === "Tab" && (mode || !rowMeantBy.current)) event.stopPropagation();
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
      <div onMouseMove={() => (rowMeantBy.current = atRest)}>{popupRender(list)}</div>
    ),
  };
}

/** No choice has this value. */
const NOTHING = "\0";

/** The best answer to a typed text stands first, and is what Enter and Tab choose; without one they say so. */
function useSearch({ showSearch, mode, options = [], value, onChange, ...props }: SelectProps) {
  const [typed, setTyped] = useState("");
  const given = typeof showSearch === "object" ? showSearch : props;
  const { optionFilterProp = searchByLabel.optionFilterProp, onSearch } = given;
  const [ranking] = useState(() => rankedBy([optionFilterProp].flat(), "options"));
  // With one value the library would mark the first row whose value, not its label, begins with the text.
  const isDoubled = typed !== "" && !mode && value !== undefined;
  const list = useRef<RefSelectProps>(null);
  return {
    refuseOthers: (event: KeyboardEvent) => {
      // Any text may become a tag.
      if (mode === "tags") return;
      const meant = ranking.meant(options, (event.target as HTMLInputElement).value);
      if (!meant) refuseTyped(event);
      // Enter would take it away: a code that is scanned twice.
      else if (mode && value?.includes(meant["value"])) refuseTyped(event, "is chosen already");
    },
    forget: () => setTyped(""),
    searching: {
      ref: list,
      showSearch: (showSearch ?? Boolean(mode)) && {
        filterOption: ranking.finds,
        filterSort: ranking.compare,
        ...(typeof showSearch === "object" && showSearch),
        onSearch: (text: string) => {
          setTyped(text);
          onSearch?.(text);
          // The list stood at the chosen row, and the best answer is the first.
          setTimeout(() => list.current?.scrollTo(0));
        },
      },
      value: isDoubled ? [value, NOTHING] : value,
      onChange: ((chosen, option) => {
        if (!isDoubled || chosen !== value) onChange?.(chosen, option);
      }) satisfies SelectProps["onChange"],
    },
  };
}

function TabbedSelect({ onOpenChange, ...props }: SelectProps) {
  const [isOpen, setOpen] = useState(false);
  const { searching, refuseOthers, forget } = useSearch(props);
  const noteOpen = (isOpening: boolean) => {
    setOpen(isOpening);
    if (!isOpening) forget();
    onOpenChange?.(isOpening);
  };
  const giveUp = () => {
    noteOpen(false);
    // Without the focus the library closes its list.
    (document.activeElement as HTMLElement).blur();
  };
  const rowKeys = useRowKeys({ ...props, onOpenChange: noteOpen }, refuseOthers);
  return (
    <>
      {/* On a phone, Back is how people close a list. */}
      {(props.open ?? isOpen) && isPhone() && <BackCloses onBack={giveUp} />}
      <LibrarySelect {...props} {...searching} {...rowKeys} />
    </>
  );
}

export const Select = ((props: SelectProps) => (
  <TabbedSelect {...props} allowClear={clearable(props.allowClear)} />
)) as typeof LibrarySelect;

const FoldedAutoComplete = foldedByBack(LibraryAutoComplete as ComponentType<SelectProps>);

/** What is typed here counts as it is: its list only offers more, unless it stands for its first row. */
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
  const keepText = (event: KeyboardEvent) => {
    event.stopPropagation();
    noteOpen(false);
  };
  const hasList = Boolean(props.options?.length || props.notFoundContent);
  const takesFirst = props.defaultActiveFirstOption;
  const rowKeys = useRowKeys(
    { ...props, onOpenChange: noteOpen },
    takesFirst ? () => {} : keepText,
    takesFirst ? undefined : "text",
  );
  return <FoldedAutoComplete {...props} open={isOpen && hasList} onBlur={leave} {...rowKeys} />;
}

export const AutoComplete = ((props: SelectProps) => (
  <TabbedAutoComplete {...props} allowClear={clearable(props.allowClear)} />
)) as typeof LibraryAutoComplete;
