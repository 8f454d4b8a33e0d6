import type { ReactNode } from "react";
import { getWorkflowReports } from "@/data/endpoints/services";
import { listOf, wholeOf } from "@/data/lenient";
import type { WorkflowReport } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { formatTime, RENEWAL } from "@/data/time";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import type { ListColumn } from "@/kit/lists/list-columns";
import { ListPage } from "@/kit/lists/ListPage";
import { PagedRows } from "@/kit/lists/PagedRows";
import { turnedPage } from "@/kit/lists/turned-page";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag } from "@/kit/text/StateTag";
import type { StationCatalogue } from "./catalogue";
import { WorkflowFilters } from "./WorkflowFilters";
import { filterTableDate, momentOf, type WorkflowFilter, WorkflowStatus } from "./workflows";

export interface ListView {
  filter: WorkflowFilter;
  page: number;
  pageSize: number;
}

export const wholeList: ListView = { filter: {}, page: 1, pageSize: 20 };

interface Props {
  client_id: number;
  catalogue: StationCatalogue;
  /** That the stations could not be loaded. */
  notice?: ReactNode;
  /** The page keeps it while the list is out of sight. */
  view: ListView;
  onView(view: ListView): void;
  openAddPage(): void;
  openDetailsView(row: Row): void;
}

type Row = WorkflowReport & { sl_no: number };

const column = (title: string, render: (row: Row) => ReactNode) => ({
  key: title,
  title,
  align: "center" as const,
  render,
});
const dayColumn = (title: string, key: keyof Row) => ({
  ...column(title, (row) => formatTime(momentOf(row[key]), "DD MMM YYYY") || "-"),
  leastWidth: 85,
});

const days = [
  dayColumn("From", "start_time"),
  dayColumn("To", "end_time"),
  dayColumn("Time to Respond", "time_to_respond"),
  dayColumn("Time to Action", "time_to_action"),
];

function statusOf({ status }: Row) {
  const { tone, label = status } = WorkflowStatus[wholeOf(status)] ?? {};
  return <StateTag tone={tone}>{label ?? "-"}</StateTag>;
}

const columnsOf = (open: Props["openDetailsView"]): ListColumn<Row>[] => [
  { ...column("S.No", ({ sl_no }) => sl_no), width: 56 },
  column("Station Type", ({ station_type }) => station_type || "-"),
  column("Station Name", ({ station_name }) => station_name || "-"),
  {
    ...column("Event", (row) => (
      <button type="button" className="workflow-event" onClick={() => open(row)}>
        {row.event || "-"}
      </button>
    )),
    width: 120,
  },
  { ...column("Workflow Category", ({ category }) => category), width: 110 },
  ...days,
  { ...column("Assigned to", ({ assigned_to }) => assigned_to), width: 136 },
  { ...column("Status", statusOf), width: 120 },
  { ...column("Description", ({ description }) => description), width: 180 },
];

async function fetchTableData(client_id: number): Promise<Row[]> {
  const { workflows } = await replyOf(getWorkflowReports(client_id));
  return listOf(workflows).map((workflow, place) => ({ ...workflow, sl_no: place + 1 }));
}

export function WorkflowList({ client_id, catalogue, notice, view, onView, ...open }: Props) {
  const { openAddPage, openDetailsView } = open;
  const card = (row: Row) => (
    <RowCard
      title={row.event || "-"}
      caption={[row.category, row.station_name].filter(Boolean).join(" | ")}
      corner={statusOf(row)}
      facts={days.map(({ title, render }) => [title, render(row)])}
      onOpen={() => openDetailsView(row)}
    />
  );
  return (
    <Asking every={RENEWAL} ask={() => fetchTableData(client_id)}>
      {({ data = [], hasCome, failure, retry }) => (
        <ListPage
          id="workflow_list"
          title="Workflow Reports"
          add={[{ label: "Add Workflow", run: openAddPage }]}
          isLoaded={hasCome}
          failure={failure}
          onRetry={retry}
          empty={data.length === 0 && <NoDataComponent text="No workflows yet." />}
        >
          {notice}
          <WorkflowFilters
            catalogue={catalogue}
            applied={view.filter}
            onApply={(filter) => onView({ ...view, filter, page: 1 })}
          />
          <PagedRows
            {...turnedPage(filterTableDate(data, view.filter), view.page, view.pageSize)}
            columns={columnsOf(openDetailsView)}
            card={card}
            onTurn={(page, pageSize) => onView({ ...view, page, pageSize })}
            emptyText="No workflow matches."
            onRowPress={openDetailsView}
          />
        </ListPage>
      )}
    </Asking>
  );
}
