import type { ReactNode } from "react";
import type { Failure } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { classes } from "@/kit/controls/classes";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { DrawerFilter } from "@/kit/filters/DrawerFilter";
import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { isWorthShowing } from "@/kit/filters/items";
import type { FilterBar } from "@/kit/filters/named";
import { AddControl, type AddWay } from "./AddControl";
import { ListTabs, type ListTabsProps } from "./ListTabs";
import "./ListPage.css";

interface Props {
  id?: string;
  className?: string;
  title?: ReactNode;
  tabs?: ListTabsProps;
  /** Stands beside them, also while the list loads: what chooses the list, or sums it up. */
  head?: ReactNode;
  /** What there is to add, and whether this user may. */
  add?: readonly AddWay[];
  /** From `filterBarOf`; a phone has them in a drawer. */
  filters?: FilterBar;
  /** The bar waits for the answer to its last change. */
  areFiltersDisabled?: boolean;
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
  /** Renews the list without a sign of it once the network is back. One that comes through `Asking` does so itself. */
  onReturn?(): void;
  /** Loads the list anew when a change got no answer, if `onRetry` would close what is open over it. */
  onLostAnswer?(): void;
  /** Given while the list holds nothing at all: stands in place of filters and rows. */
  empty?: ReactNode;
  children?: ReactNode;
}

function Filters({ filters, areFiltersDisabled, search, onClear, isNarrow = isPhone() }: Props) {
  if (!filters && !search) return null;
  const { onSearch, ...searchObject } = search ?? {};
  const isInDrawer = isNarrow && filters?.filterData.some((item) => item.type || isWorthShowing(item));
  return (
    <div className="list-page-filters">
      <FilterSelectWithSearch
        {...(!isNarrow && filters)}
        searchObject={search && searchObject}
        onSearch={onSearch}
        is_all_disabled={areFiltersDisabled && !isNarrow}
        isClear={Boolean(onClear)}
        clearAllFilter={onClear}
        noSpaceForFilterTag
      />
      {isInDrawer && <DrawerFilter {...filters} only_icon={Boolean(search)} />}
    </div>
  );
}

function Body(props: Props) {
  const { isLoaded, failure, onRetry, onReturn, empty, above, selection, children } = props;
  if (!isLoaded && failure) return <LoadFailure isAlone failure={failure} onRetry={onRetry} />;
  if (!isLoaded)
    return (
      <div className="klvr-card">
        <SkeletonRows count={2} />
      </div>
    );
  return (
    <>
      {failure && (
        <FailedNotice isLine message="This list could not be loaded." {...{ failure, onRetry, onReturn }} />
      )}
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
  const { id, className, title, tabs, head, add = [], isLoaded } = props;
  const canAdd = isLoaded && add.length > 0;
  return (
    <div id={id} className={classes("list-page", canAdd && "with-add", className)}>
      {(title || tabs || head || canAdd) && (
        <div className="list-page-head">
          {title && <h1>{title}</h1>}
          {tabs && <ListTabs {...tabs} />}
          {head}
          {canAdd && <AddControl ways={add} />}
        </div>
      )}
      <AfterLostAnswer load={props.onLostAnswer ?? props.onRetry} />
      <Body {...props} />
    </div>
  );
}
