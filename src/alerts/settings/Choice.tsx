import { type ReactNode, useId, useMemo } from "react";
import { AntSelect } from "@/kit/controls/AntSelect";
import { asOption, searchByLabel } from "@/kit/controls/options";

export interface Entry {
  id: number;
  name: string;
}

export interface EntryGroup {
  title: string;
  entries: readonly Entry[];
}

interface Props {
  label: string;
  entries: readonly Entry[] | readonly EntryGroup[];
  /** Named even while a filter keeps it out of the entries. */
  chosen?: Entry;
  placeholder?: string;
  /** A few entries need no search. */
  noSearch?: boolean;
  onChoose(id: number): void;
  /** Follows the select. */
  children?: ReactNode;
}

/** A labelled select above the rules: of the application, the category, the thing or the user. */
export function Choice({ label, entries, chosen, placeholder, noSearch, onChoose, children }: Props) {
  const id = useId();
  const options = useMemo(
    () =>
      entries.map((one) =>
        "title" in one ? { label: one.title, options: one.entries.map(asOption) } : asOption(one),
      ),
    [entries],
  );
  return (
    <div className="alert-choice">
      <label htmlFor={id}>{label}</label>
      <AntSelect
        id={id}
        showSearch={!noSearch && searchByLabel}
        placeholder={placeholder}
        options={options}
        value={chosen?.id ?? null}
        labelRender={() => chosen?.name}
        onChange={(value: number) => onChoose(value)}
      />
      {children}
    </div>
  );
}
