import { useState } from "react";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import { AntInput } from "@/kit/controls/AntInput";

interface Props {
  text: string;
  highlighted?: string;
  /** What is searched, for who doesn't see it. */
  label: string;
  /** What is typed; absent while the search is closed. */
  search?: string;
  onSearch(text?: string): void;
}

/** The title of a list, which gives way to its search. */
export function SearchableTitle({ text, highlighted, label, search, onSearch }: Props) {
  const isOpen = search !== undefined;
  const [wasPressed, notePress] = useState(false);
  const toggle = () => {
    notePress(true);
    onSearch(isOpen ? undefined : "");
  };
  return (
    <>
      {isOpen ? (
        <AntInput
          aria-label={label}
          placeholder="Search..."
          prefix={<SearchOutlined aria-hidden />}
          // Only where the user has just asked for it.
          // oxlint-disable-next-line jsx-a11y/no-autofocus
          autoFocus={wasPressed}
          value={search}
          onChange={({ target }) => onSearch(target.value)}
        />
      ) : (
        <h2>
          {text}
          <em>{highlighted}</em>
        </h2>
      )}
      <button
        type="button"
        className="klvr-icon-button"
        aria-label={isOpen ? "Close the search" : label}
        onClick={toggle}
      >
        {isOpen ? <CloseOutlined aria-hidden /> : <SearchOutlined aria-hidden />}
      </button>
    </>
  );
}
