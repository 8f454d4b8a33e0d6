import { useState } from "react";
import type { PageProps } from "@/data/access";
import { isPhone } from "@/data/screen";
import { MoreMenu } from "@/kit/actions/MoreMenu";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import type { TableProps } from "@/kit/controls/plain";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { PagedRows } from "@/kit/lists/PagedRows";
import { RowCard } from "@/kit/lists/RowCard";
import type { PreferenceKeys } from "@/kit/tables/column-preferences";
import { CustomizableTable } from "@/kit/tables/CustomizableTable";
import { pagerLook } from "@/kit/tables/pager";
import { StateTag } from "@/kit/text/StateTag";
import type { Tab } from "./access";
import type { ListField, Row } from "./fields";
import type { Sorting } from "./filters";
import { getSubscriptionEndLabel, statuses } from "./texts";

export interface Paging {
  page: number;
  pageSize: number;
  sorting?: Sorting;
}

export interface RowAction {
  label: string;
  run(): void;
}

interface Props {
  page: PageProps;
  tab: Tab;
  fields: readonly ListField[];
  rows: Row[];
  /** Where the platform cuts the pages. */
  total?: number;
  paging: Paging;
  loading: boolean;
  actionsOn(row: Row): RowAction[];
  /** For those who may edit. */
  onBuffer?(row: Row, days: number): void;
  onPaging(paging: Paging): void;
}

export const preferenceKeysOf = (tab: Tab): PreferenceKeys => ["billing_mgmt", tab];

const nameOf = ({ fields }: Props, row: Row) => `${fields[0]!.valueOf(row)} #${row.id}`;

/** Saved when it is left. */
function BufferField({
  label,
  stored,
  onChange,
}: {
  label: string;
  stored?: number;
  onChange(days: number): void;
}) {
  /** Absent while nobody types: then it follows the list. */
  const [typed, setTyped] = useState<number | null>();
  return (
    <AntInputNumber
      aria-label={label}
      min={0}
      precision={0}
      controls={false}
      inputMode="numeric"
      value={typed === undefined ? (stored ?? null) : typed}
      onChange={setTyped}
      onKeyDown={({ key }) => key === "Escape" && setTyped(undefined)}
      onPressEnter={({ currentTarget }) =>
        currentTarget.querySelector("input")?.blur() ?? currentTarget.blur()
      }
      onBlur={() => {
        setTyped(undefined);
        if (typed !== undefined && typed !== null && typed !== Number(stored)) onChange(typed);
      }}
    />
  );
}

function cellOf(props: Props, field: ListField, row: Row) {
  const { onBuffer } = props;
  if (field.dataIndex === "renew_time") return getSubscriptionEndLabel(row);
  if (field.dataIndex === "status") {
    return <StateTag tone={statuses[row.status ?? ""]?.tone}>{field.valueOf(row) || "-"}</StateTag>;
  }
  if (field.dataIndex === "buffer_period" && onBuffer) {
    return (
      <BufferField
        label={`Buffer period of ${nameOf(props, row)}`}
        stored={row.buffer_period}
        onChange={(days) => onBuffer(row, days)}
      />
    );
  }
  const value = field.valueOf(row);
  return value === "" ? "-" : value;
}

function menuOf(props: Props, row: Row) {
  const items = props.actionsOn(row).map(({ label, run }) => ({ key: label, label, onClick: run }));
  if (items.length === 0) return null;
  return <MoreMenu label={`Actions for ${nameOf(props, row)}`} items={items} />;
}

function cardOf(props: Props, row: Row) {
  const [first, second, ...others] = props.fields;
  return (
    <RowCard
      title={cellOf(props, first!, row)}
      caption={second!.valueOf(row)}
      corner={menuOf(props, row)}
      facts={others.map((field) => [field.pdf_title, cellOf(props, field, row)])}
    />
  );
}

const pageSizes = [10, 25, 50, 100];
const orders = { ASC: "ascend", DESC: "descend" } as const;

export function SubscriptionRows(props: Props) {
  const { page, tab, fields, rows, total, paging, loading, onPaging } = props;
  const emptyText = tab === "template" ? "No templates found" : "No subscriptions found";
  if (isPhone()) {
    return (
      <PagedRows
        {...{ rows, total, loading, emptyText, pageSizes, page: paging.page, pageSize: paging.pageSize }}
        columns={[]}
        card={(row) => cardOf(props, row)}
        onTurn={(number, pageSize) => onPaging({ ...paging, page: number, pageSize })}
      />
    );
  }
  const { sorting } = paging;
  const onSubscriptionTableChange: TableProps<Row>["onChange"] = (
    { current = 1, pageSize = 25 },
    _,
    sorter,
    cause,
  ) => {
    const { columnKey, order } = Array.isArray(sorter) ? sorter[0]! : sorter;
    onPaging({
      page: cause.action === "sort" ? 1 : current,
      pageSize,
      sorting: order
        ? { sort_key: String(columnKey), sort_order: order === "ascend" ? "ASC" : "DESC" }
        : undefined,
    });
  };
  const columns = fields.map((field) => ({
    key: field.sorter_key ?? field.dataIndex,
    dataIndex: field.dataIndex,
    title: field.pdf_title,
    pdf_title: field.pdf_title,
    align: field.isFigure ? ("right" as const) : undefined,
    sorter: Boolean(field.sorter_key),
    sortOrder: sorting && sorting.sort_key === field.sorter_key ? orders[sorting.sort_order] : null,
    render: (_: unknown, row: Row) => cellOf(props, field, row),
  }));
  const actions = {
    key: "actions",
    title: "Actions",
    fixed: "end" as const,
    render: (_: unknown, row: Row) => menuOf(props, row),
  };
  return (
    <div className="klvr-card">
      <CustomizableTable<Row>
        {...page}
        key={tab}
        preferenceKeys={preferenceKeysOf(tab)}
        tableProps={{
          rowKey: "id",
          size: "middle",
          columns: rows.some((row) => props.actionsOn(row).length > 0) ? [...columns, actions] : columns,
          dataSource: rows,
          loading,
          locale: { emptyText: <NoDataComponent text={emptyText} /> },
          pagination: {
            ...pagerLook,
            size: "small",
            showQuickJumper: false,
            pageSizeOptions: pageSizes,
            current: paging.page,
            pageSize: paging.pageSize,
            total,
          },
          onChange: onSubscriptionTableChange,
        }}
      />
    </div>
  );
}
