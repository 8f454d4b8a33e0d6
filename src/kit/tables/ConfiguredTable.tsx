import { type Key, useState } from "react";
import type { TableProps } from "antd";
import { AntTable } from "@/kit/controls/AntTable";
import { pagerLook, rangeText } from "./pager";

export interface TablePagerSettings {
  pageSize?: number | string;
  size?: "default" | "small";
  /** Rows on the platform, when the page hands in one page of them at a time. */
  total?: number;
  showSizeChanger?: boolean;
  showQuickJumper?: boolean;
  hideOnSinglePage?: boolean;
  pageSizeOptions?: (string | number)[];
}

/** A table's settings in one record, which pages keep beside their columns. */
export interface TableConfig extends Pick<TableProps, "bordered" | "showHeader" | "scroll" | "locale"> {
  size?: TableProps["size"] | "default";
  rowSelect?: boolean;
  /** Without it the table has no pager. */
  pagination_data?: TablePagerSettings | null;
}

export interface ConfigTableProps<Row extends object> extends Pick<TableProps<Row>, "columns" | "sticky"> {
  config_data?: TableConfig;
  dataSource?: Row[];
  loading?: unknown;
  /** The page shown, when the caller turns the pages. */
  current?: number;
  defaultCurrent?: number;
  position?: string[];
  /** The words of "1 - 20 of 57 items". */
  of?: string;
  items?: string;
  selectedRowKeys?: Key[];
  onChangeRowSelect?: (keys: Key[], rows: Row[]) => void;
  onPaginationChange?: (page: number, pageSize: number) => void;
}

const pageSizes = ["10", "20", "30", "40", "50", "60"];

/** What `ConfigTable` and `ConfigTableWithAction` have in common. */
export function ConfiguredTable<Row extends object>({
  config_data = {},
  columns,
  dataSource,
  sticky,
  loading,
  current,
  defaultCurrent = 1,
  position = ["topRight"],
  of,
  items,
  selectedRowKeys,
  onChangeRowSelect,
  onPaginationChange,
}: ConfigTableProps<Row>) {
  const { pagination_data, rowSelect, size, bordered, showHeader, scroll, locale } = config_data;
  const [paging, setPaging] = useState({
    page: defaultCurrent,
    pageSize: Number(pagination_data?.pageSize) || 20,
  });
  return (
    <AntTable<Row>
      columns={columns}
      dataSource={dataSource}
      loading={Boolean(loading)}
      bordered={bordered}
      showHeader={showHeader}
      scroll={{ x: "max-content", ...scroll }}
      locale={locale}
      sticky={sticky}
      size={size === "default" ? undefined : size}
      rowSelection={rowSelect ? { selectedRowKeys, onChange: onChangeRowSelect } : undefined}
      pagination={
        !!pagination_data && {
          position: position as never,
          size: pagination_data.size === "default" ? undefined : "small",
          // Undefined would show it beside more than 50 rows.
          showSizeChanger: !!pagination_data.showSizeChanger && pagerLook.showSizeChanger,
          showQuickJumper: pagination_data.showQuickJumper,
          hideOnSinglePage: pagination_data.hideOnSinglePage,
          pageSizeOptions: pagination_data.pageSizeOptions ?? pageSizes,
          showTotal: rangeText(" - ", of, items),
          total: pagination_data.total || dataSource?.length,
          current: current || paging.page,
          pageSize: paging.pageSize,
          onChange: (page, pageSize) => {
            setPaging({ page, pageSize });
            onPaginationChange?.(page, pageSize);
          },
        }
      }
    />
  );
}
