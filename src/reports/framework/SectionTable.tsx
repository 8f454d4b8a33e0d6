import { type ComponentProps, useMemo, useState } from "react";
import RightCircleOutlined from "@ant-design/icons/RightCircleOutlined";
import { Link } from "react-router";
import { getPagePath } from "@/data/page-paths";
import { classes } from "@/kit/controls/classes";
import type { ReportRecord } from "@/kit/report/description";
import type { TableListColumn } from "@/kit/tables/columns";
import { TableList } from "@/kit/tables/TableList";
import { FormattedText } from "@/kit/text/FormattedText";
import { shownPartOf } from "./address";
import type { Column, Section } from "./builder";
import type { ReportProps } from "./definition";
import { holdsFigures, holdsLongTexts, sorterOf } from "./table-columns";

interface Props {
  section: Pick<Section, "columns" | "rows" | "pager" | "turnsToCards">;
  page: ReportProps;
  /** All rows on one page, however many. */
  isWhole?: boolean;
  emptyText?: string;
}

/** Wide enough for about three lines; a date is not broken at its hyphens. */
const titleOf = (title: string) => (
  <span
    className="report-column-title"
    style={title.includes(" ") ? { minWidth: `${Math.ceil(title.length / 3)}ch` } : { whiteSpace: "nowrap" }}
  >
    <FormattedText text={title} />
  </span>
);

const longText = (cell: unknown) => <span className="report-long-text">{cell as string}</span>;

/** Without a sorter or a link inside, the keyboard could not scroll it. */
// oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
export const FocusableTable = (props: ComponentProps<"table">) => <table {...props} tabIndex={0} />;
const passProps = { components: { table: FocusableTable } };

const linkOf = (name: string, page: ReportProps) => (to: unknown) => (
  <Link
    className="report-link"
    to={getPagePath(page, String(to) + shownPartOf(page.location.search, "&"))}
    aria-label={name}
    title={name}
  >
    <RightCircleOutlined aria-hidden />
  </Link>
);

/** The first column and a link stay where they are while the others scroll. */
export function SectionTable({ section, page, isWhole, emptyText }: Props) {
  const { columns, rows, pager, turnsToCards } = section;
  // A renewed report may have more rows, and stays on the page that somebody reads.
  const [openPage, turnTo] = useState(1);
  const shown = useMemo(
    () =>
      columns.map(function shownOf(column: Column, place: number): TableListColumn<ReportRecord> {
        const { dataIndex, title, span, link, children } = column;
        if (children)
          return { dataIndex, title: titleOf(title), children: children.map((one) => shownOf(one, place)) };
        const fixed = place === 0 && columns.length > 3;
        const text = holdsLongTexts(column, rows, fixed) ? longText : undefined;
        return {
          dataIndex,
          title: titleOf(title),
          span,
          sorter: sorterOf(column),
          fixed: link ? "right" : fixed,
          align: place > 0 && holdsFigures(column, rows) ? "right" : "left",
          render: link ? linkOf(link, page) : text,
        };
      }),
    [columns, rows, page],
  );
  return (
    <div className={classes("report-table", columns.length <= 3 && "has-few-columns")}>
      <TableList<ReportRecord>
        columns={shown}
        dataSource={columns.length > 0 ? rows : []}
        shadow={false}
        bordered={columns.some(({ children }) => children)}
        passProps={{ ...passProps, ...(emptyText && { locale: { emptyText } }) }}
        scroll
        horizontalScroll={!turnsToCards}
        size="small"
        customPagination={{
          position: "bottomRight",
          noPagination: isWhole || rows.length <= 20,
          showQuickJumper: false,
          ...pager,
          currentPage: openPage,
          total: rows.length,
        }}
        onPageChange={turnTo}
        onShowSizeChange={turnTo}
      />
    </div>
  );
}
