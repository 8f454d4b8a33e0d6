import type { ReactNode } from "react";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import "./MobileFilterBox.css";

interface Props {
  /** Without the word "Filters". */
  only_icon?: boolean;
  onClick?: () => void;
  children?: ReactNode;
}

/** What a narrow screen shows in place of a filter bar: a press opens the page's own drawer. */
export const MobileFilterBox = ({ only_icon, onClick, children }: Props) =>
  only_icon ? (
    <button type="button" className="mobile-filter-only-icon" aria-label="Filters" onClick={onClick}>
      <FilterOutlined />
    </button>
  ) : (
    <div className="mobile-filter-box">
      <button type="button" onClick={onClick}>
        <span className="filters-text">Filters</span>
        <FilterOutlined className="mobile-filter-box-icon" />
      </button>
      {children}
    </div>
  );
