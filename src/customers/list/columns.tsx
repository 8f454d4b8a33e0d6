import type { ListColumn } from "@/kit/lists/list-columns";
import { hasTab, tabLabels } from "../details/tabs";
import type { Viewer } from "../viewer";
import { ActionsMenu, ApplicationsCell, NameCell, type RowActions } from "./cells";
import type { Row } from "./rows";

export function columnsOf(viewer: Viewer, actions: RowActions): ListColumn<Row>[] {
  const count = (key: "users" | "things" | "devices"): ListColumn<Row> => ({
    key,
    title: tabLabels[key],
    width: 110,
    align: "right",
    sortBy: (row) => row[key],
    render: (row) =>
      !row.members && hasTab(key, viewer, row.customer) ? (
        <button
          type="button"
          className="klvr-button-link customer-count"
          aria-label={`${row[key]} ${tabLabels[key]} of ${row.name}`}
          onClick={() => actions.open(row, key)}
        >
          {row[key]}
        </button>
      ) : (
        <span className="customer-count">{row[key]}</span>
      ),
  });
  const menu: ListColumn<Row> = {
    key: "actions",
    title: "Actions",
    width: 110,
    align: "center",
    render: (row) => <ActionsMenu row={row} viewer={viewer} actions={actions} />,
  };
  return [
    {
      key: "name",
      title: "Customer Name",
      width: "38%",
      sortBy: ({ text }) => text,
      render: (row) => <NameCell row={row} viewer={viewer} actions={actions} />,
    },
    {
      key: "applications",
      title: "Applications",
      render: (row) => <ApplicationsCell row={row} viewer={viewer} actions={actions} />,
    },
    count("users"),
    count("things"),
    count("devices"),
    ...(viewer.may.edit ? [menu] : []),
  ];
}
