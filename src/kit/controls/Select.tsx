import {
  type ComponentType,
  type FocusEvent,
  type KeyboardEvent,
  type RefObject,
  useRef,
  useState,
} from "react";
// oxlint-disable-next-line eslint/no-restricted-imports -- here their keys and their search are mended
import { AutoComplete as LibraryAutoComplete, Select as LibrarySelect, type SelectProps } from "antd";
import type { RefSelectProps } from "antd/es/select";
import { isPhone } from "@/data/screen";
import { BackCloses } from "./BackCloses";
import { clearable } from "./clearable";
import { foldedByBack } from "./folded-by-back";
import { useListHeight } from "./list-height";
import { searchByLabel } from "./options";
import { rankedBy } from "./ranking";
import { refuseTyped, useRowKeys } from "./row-keys";

interface Props extends SelectProps {
  ref?: RefObject<RefSelectProps | null>;
}

/** The best answer to a typed text stands first, and is what Enter and Tab choose; without one they say so. */
function useSearch(
  { showSearch, mode, options = [], value, onChange, ref, ...props }: Props,
  isOpen: boolean,
) {
  const [typed, setTyped] = useState("");
  const given = typeof showSearch === "object" ? showSearch : props;
  const { optionFilterProp = searchByLabel.optionFilterProp, onSearch } = given;
  const [ranking] = useState(() => rankedBy([optionFilterProp].flat(), "options", "withIds" in given));
  const ownList = useRef<RefSelectProps>(null);
  const list = ref ?? ownList;
  const listHeight = useListHeight(isOpen, typed, props.listHeight);
  // Of a single value the library would mark the first row whose value, not its label, begins with the text.
  const isPaired = typed !== "" && !mode && value !== undefined;
  return {
    refuseOthers: (event: KeyboardEvent) => {
      const text = (event.target as HTMLInputElement).value;
      // Any text may become a tag.
      const meant = mode === "tags" ? { value: text.trim() } : ranking.meant(options, text);
      if (!meant) refuseTyped(event);
      // Enter would take it away: a code that is scanned twice.
      else if (mode && value?.includes(meant["value"])) refuseTyped(event, "is chosen already");
    },
    forget: () => setTyped(""),
    searching: {
      ref: list,
      listHeight,
      defaultActiveFirstOption: typed !== "" || props.defaultActiveFirstOption,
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
      value: isPaired ? [value, undefined] : value,
      onChange: ((chosen, option) => {
        if (!isPaired || chosen !== value) onChange?.(chosen, option);
      }) satisfies SelectProps["onChange"],
    },
  };
}

function TabbedSelect({ onOpenChange, ...props }: Props) {
  const [isUnfolded, setOpen] = useState(false);
  const isOpen = props.open ?? isUnfolded;
  const { searching, refuseOthers, forget } = useSearch(props, isOpen);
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
      {isOpen && isPhone() && <BackCloses onBack={giveUp} />}
      <LibrarySelect {...props} {...searching} {...rowKeys} />
    </>
  );
}

export const Select = ((props: Props) => (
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
