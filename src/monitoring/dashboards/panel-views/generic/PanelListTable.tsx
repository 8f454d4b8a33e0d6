import type { TableProps } from "antd";
import { AntTable } from "@/kit/controls/AntTable";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import type { buildListColumns } from "./columns";
import type { PanelRecord } from "./record";

interface Props {
  columns: ReturnType<typeof buildListColumns>;
  rows: PanelRecord[];
  goToPage(view: "detailed-view", thing_id: number): void;
}

const pager: TableProps["pagination"] = { placement: ["topEnd"], size: "small", hideOnSinglePage: true };

/** Pixels that the frame takes of the screen: the table's head stays below them. */
const frameHeight = () =>
  Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue("--frameTop")) || 0;

/** The things of one category, a line each. */
export function PanelListTable({ columns, rows, goToPage }: Props) {
  if (columns.length === 0) return <NoDataComponent page_name="thing" text="No Data Found" />;
  return (
    <div className="panel-table">
      <AntTable<PanelRecord>
        columns={columns}
        dataSource={rows}
        rowKey={({ asset }) => asset.thing.id}
        scroll={{ x: "max-content" }}
        sticky={{ offsetHeader: frameHeight() }}
        pagination={pager}
        rowClassName={({ is_detailed_view }) => (is_detailed_view ? "opens" : "")}
        onRow={({ is_detailed_view, asset }) => ({
          onClick: is_detailed_view ? () => goToPage("detailed-view", asset.thing.id) : undefined,
        })}
      />
    </div>
  );
}
