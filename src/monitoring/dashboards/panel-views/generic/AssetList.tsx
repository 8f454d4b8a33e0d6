import { isPhone } from "@/data/screen";
import { AntTable } from "@/kit/controls/AntTable";
import type { TableProps } from "@/kit/controls/plain";
import { buildListColumns, type ListColumns } from "./columns";
import type { PanelRecord } from "./record";

interface Props extends Omit<ListColumns, "isPhone"> {
  rows: PanelRecord[];
}

const pager: TableProps["pagination"] = { placement: ["topEnd"], size: "small", hideOnSinglePage: true };

/** Pixels that the frame takes of the screen: the table's head stays below them. */
const frameHeight = () =>
  Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue("--frameTop")) || 0;

/** The things of one category, a line each. */
export function AssetList({ rows, ...listing }: Props) {
  const { goToPage, canGoTo } = listing.context;
  return (
    <div className="panel-table">
      <AntTable<PanelRecord>
        columns={buildListColumns({ ...listing, isPhone: isPhone() })}
        dataSource={rows}
        rowKey={({ asset }) => asset.thing.id}
        scroll={{ x: "max-content" }}
        sticky={{ offsetHeader: frameHeight() }}
        pagination={pager}
        rowClassName={(data) => (canGoTo("detailed-view", data) ? "opens" : "")}
        onRow={(data) => {
          if (!canGoTo("detailed-view", data)) return {};
          const open = () => goToPage("detailed-view", data.asset.thing.id);
          return {
            tabIndex: 0,
            onClick: open,
            onKeyDown: ({ key, target, currentTarget }) =>
              key === "Enter" && target === currentTarget && open(),
          };
        }}
      />
    </div>
  );
}
