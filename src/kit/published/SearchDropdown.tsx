import { useState } from "react";
import { SuggestBox, type SuggestBoxProps } from "@/kit/filters/SuggestBox";
import { optimizable } from "./optimizable";

interface Props extends Pick<SuggestBoxProps, "dropdownList" | "placeholder" | "prefixIcon" | "className"> {
  onSearchDropdown?: (text: string) => void;
}

function TypedSearch({ onSearchDropdown, ...box }: Props) {
  const [typed, setTyped] = useState("");
  return (
    <SuggestBox
      {...box}
      value={typed}
      onChange={(text) => {
        setTyped(text);
        onSearchDropdown?.(text);
      }}
    />
  );
}

/** A search box that keeps its text and offers the entries that contain it. */
export const SearchDropdown = optimizable(TypedSearch);
