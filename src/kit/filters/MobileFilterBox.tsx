import type { ReactNode } from "react";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import "./MobileFilterBox.css";

interface Props {
  /** Without the word "Filters". */
  only_icon?: boolean;
  /** A filter in the drawer narrows the list: a dot says so. */
  isFiltering?: boolean;
  onClick?: () => void;
  children?: ReactNode;
}

const dot = <span className="mobile-filter-dot" />;
const FILTERING = "A filter is set";

/** What a narrow screen shows in place of a filter bar: a press opens the page's own drawer. */
export const MobileFilterBox = ({ only_icon, isFiltering, onClick, children }: Props) =>
  only_icon ? (
    <button
      type="button"
      className="mobile-filter-only-icon"
      aria-label="Filters"
      title={isFiltering ? FILTERING : undefined}
      onClick={onClick}
    >
      <FilterOutlined />
      {isFiltering && dot}
    </button>
  ) : (
    <div className="mobile-filter-box">
      <button type="button" title={isFiltering ? FILTERING : undefined} onClick={onClick}>
        <span className="filters-text">Filters</span>
        <FilterOutlined className="mobile-filter-box-icon" />
        {isFiltering && dot}
      </button>
      {children}
    </div>
  );
