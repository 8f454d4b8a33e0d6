import { useState } from "react";
import type { PaginationProps } from "antd";
import type { TableListPagination, TableListProps } from "./columns";
import { pagerLook } from "./pager";

type Given = Pick<
  TableListProps,
  "dataSource" | "customPagination" | "horizontalScroll" | "onPageChange" | "onShowSizeChange"
>;

export interface Paging {
  /** The page's own settings. */
  settings: TableListPagination;
  page: number;
  pageSize: number;
  /** All rows, those included that the platform still has. */
  count: number;
  pager: PaginationProps;
}

export const cardPageSizes = [5, 10, 15, 20, 25, 100];

/** The page that a table is on, and its pager. */
export function usePaging(given: Given, sizes: number[]): Paging {
  const settings = given.customPagination || {};
  const asked = settings.currentPage;
  const count = settings.total || given.dataSource?.length || 0;
  const [state, setState] = useState({ page: asked || 1, pageSize: settings.pageSize || 20, asked, count });
  let { page, pageSize } = state;
  if (state.asked !== asked || state.count !== count) {
    // Other rows begin at their first page, unless the caller turns the pages.
    const isCallersPage = state.asked !== asked || settings.total;
    page = (isCallersPage && asked) || 1;
    setState({ page, pageSize, asked, count });
  }
  // The caller's record may remember a page of a longer list.
  page = Math.min(page, Math.ceil(count / pageSize) || 1);
  const onChange = (chosenPage: number, nextSize: number) => {
    const isResized = nextSize !== pageSize;
    const nextPage = isResized ? 1 : chosenPage;
    if (!isResized && nextPage === page) return;
    setState({ ...state, page: nextPage, pageSize: nextSize });
    // A layout that takes over after a turn of the phone finds the page in the caller's record.
    if (given.horizontalScroll === false)
      Object.assign(settings, { currentPage: nextPage, pageSize: nextSize });
    (isResized ? given.onShowSizeChange : given.onPageChange)?.(nextPage, nextSize);
  };
  const pager: PaginationProps = {
    ...pagerLook,
    showQuickJumper: settings.showQuickJumper !== false,
    size: settings.size === "small" ? "small" : undefined,
    pageSizeOptions: settings.pageSizeOptions ?? sizes,
    total: count,
    current: page,
    pageSize,
    onChange,
  };
  return { settings, page, pageSize, count, pager };
}
