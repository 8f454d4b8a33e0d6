import { memo } from "react";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import { TreeFilterSearchBar } from "@/kit/filters/TreeFilterSearchBar";

interface Props {
  /** What the machines are called. */
  word: string;
  runningThing: number;
  totalThing: number;
  /** What the filter calls the three states. */
  states: readonly string[];
  search: string;
  onSearch(text: string): void;
  selectedOption: string[];
  onFilterChange(keys: (string | number)[]): void;
}

const placeholder = (
  <>
    <FilterOutlined /> State
  </>
);
const filterProperty = { treeCheckable: true, placeholder };

/** How many machines run, and which ones are looked for. */
export const PanelHeader = memo(function PanelHeader(props: Props) {
  const { word, runningThing, totalThing, states, search, onSearch, selectedOption, onFilterChange } = props;
  const treeData = states.map((title, place) => ({ title, value: `0-${place}`, key: `0-${place}` }));
  return (
    <header className="panels-header">
      <h1>
        {runningThing} {word} Running{" "}
        <span>
          | Total {totalThing} {word}s
        </span>
      </h1>
      <TreeFilterSearchBar
        SearchObjectData={{ placeholder: `Search ${word}`, value: search }}
        onSearch={onSearch}
        onFilterChange={onFilterChange}
        data={{ treeData, selectedOption, filterProperty }}
      />
    </header>
  );
});
