import type { ReactNode } from "react";
import type { Failure } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { AntTabs } from "@/kit/controls/AntTabs";
import { classes } from "@/kit/controls/classes";
import { TwinTabs } from "@/kit/controls/TwinTabs";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { DrawerFilter } from "@/kit/filters/DrawerFilter";
import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { isWorthShowing } from "@/kit/filters/items";
import type { FilterBar } from "@/kit/filters/named";
import { AddControl, type AddWay } from "./AddControl";
import "./ListPage.css";

interface Props {
  id?: string;
  className?: string;
  tabs?: { tabs: readonly { value: string; name: string }[]; value: string; onChange(value: string): void };
  /** Stands beside the tabs, also while the list loads: a title, or what chooses the list. */
  head?: ReactNode;
  /** Only the ways that this user may go. */
  add?: readonly AddWay[];
  /** From `filterBarOf`; a phone has them in a drawer. */
  filters?: FilterBar;
  /** For a page that has its own width for that drawer. */
  isNarrow?: boolean;
  search?: { value: string; placeholder: string; disabled?: boolean; onSearch(text: string): void };
  /** Offers "Clear All Filters". */
  onClear?(): void;
  /** Between the filters and the rows. */
  above?: ReactNode;
  /** A `SelectionBar`. */
  selection?: ReactNode;
  /** A list has arrived. It stays in sight while it is fetched again, and when that fails. */
  isLoaded: boolean;
  /** Of the last load. */
  failure?: Failure;
  onRetry(): void;
  /** Given while the list holds nothing at all: stands in place of filters and rows. */
  empty?: ReactNode;
  children?: ReactNode;
}

function Tabs({ tabs, value, onChange }: NonNullable<Props["tabs"]>) {
  if (isPhone()) return <TwinTabs tab_array={tabs} value={value} onChange={onChange} />;
  const items = tabs.map((tab) => ({ key: tab.value, label: tab.name }));
  return <AntTabs items={items} activeKey={value} onChange={onChange} />;
}

function Filters({ filters, search, onClear, isNarrow = isPhone() }: Props) {
  if (!filters && !search) return null;
  const { onSearch, ...searchObject } = search ?? {};
  const isInDrawer = isNarrow && filters?.filterData.some((item) => item.type || isWorthShowing(item));
  return (
    <div className="list-page-filters">
      <FilterSelectWithSearch
        {...(!isNarrow && filters)}
        searchObject={search && searchObject}
        onSearch={onSearch}
        isClear={Boolean(onClear)}
        clearAllFilter={onClear}
        noSpaceForFilterTag
      />
      {isInDrawer && <DrawerFilter {...filters} only_icon={Boolean(search)} />}
    </div>
  );
}

function Body(props: Props) {
  const { isLoaded, failure, onRetry, empty, above, selection, children } = props;
  // Asking again doesn't change a refusal.
  const notice = failure && (
    <FailedNotice
      message={failure.message}
      onRetry={failure.kind === "failed" ? onRetry : undefined}
      isLine={isLoaded}
    />
  );
  if (!isLoaded) {
    return <div className="klvr-card">{notice ?? <SkeletonRows count={2} />}</div>;
  }
  return (
    <>
      {notice}
      {empty || (
        <>
          <Filters {...props} />
          {above}
          {children}
          {selection}
        </>
      )}
    </>
  );
}

/** The layout of a page that manages a list, in all its states. It holds nothing: the page does. */
export function ListPage(props: Props) {
  const { id, className, tabs, head, add = [], isLoaded } = props;
  const canAdd = isLoaded && add.length > 0;
  return (
    <div id={id} className={classes("list-page", canAdd && "with-add", className)}>
      {(tabs || head || canAdd) && (
        <div className="list-page-head">
          {tabs && <Tabs {...tabs} />}
          {head}
          {canAdd && <AddControl ways={add} />}
        </div>
      )}
      <Body {...props} />
    </div>
  );
}
