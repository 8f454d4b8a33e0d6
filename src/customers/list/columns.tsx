import type { UserPreferences } from "@/data/access";
import type { ListColumn } from "@/kit/lists/list-columns";
import { filterAndSortColumns } from "@/kit/tables/column-preferences";
import { hasTab, tabLabels } from "../details/tabs";
import type { Viewer } from "../viewer";
import { ActionsMenu, ApplicationsCell, NameCell, type RowActions } from "./cells";
import type { Row } from "./rows";

function allColumnsOf(viewer: Viewer, actions: RowActions): ListColumn<Row>[] {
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
  return [
    {
      key: "name",
      title: "Customer Name",
      width: "35%",
      leastWidth: 340,
      sortBy: ({ text }) => text,
      render: (row) => <NameCell row={row} viewer={viewer} actions={actions} />,
    },
    {
      key: "applications",
      title: "Applications",
      leastWidth: 200,
      render: (row) => <ApplicationsCell row={row} viewer={viewer} actions={actions} />,
    },
    count("users"),
    count("things"),
    count("devices"),
  ];
}

/** The user's saved choice picks and orders the columns; the actions always come last. */
export function columnsOf(
  viewer: Viewer,
  actions: RowActions,
  currentUserPreferences?: UserPreferences,
): ListColumn<Row>[] {
  const chosen = filterAndSortColumns(
    { ...viewer, currentUserPreferences },
    allColumnsOf(viewer, actions).map((one) => ({
      ...one,
      dataIndex: one.key,
      pdf_title: String(one.title),
    })),
    ["customers_list", "table"],
  );
  const menu: ListColumn<Row> = {
    key: "actions",
    title: "Actions",
    width: 110,
    align: "center",
    render: (row) => <ActionsMenu row={row} viewer={viewer} actions={actions} />,
  };
  return viewer.may.edit ? [...chosen, menu] : chosen;
}
