import { AntTag } from "@/kit/controls/AntTag";
import type { ListColumn } from "@/kit/lists/list-columns";
import { PagedRows } from "@/kit/lists/PagedRows";
import { turnedPage } from "@/kit/lists/turned-page";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag } from "@/kit/text/StateTag";
import type { CalibrationRow } from "./rows";

interface Props {
  rows: readonly CalibrationRow[];
  current: number;
  size: number;
  onTurn(page: number, size: number): void;
  openDetailsView(row: CalibrationRow): void;
}

const statusOf = ({ status }: CalibrationRow) =>
  status && <StateTag tone={status.tone}>{status.label}</StateTag>;

const columnsOf = (open: Props["openDetailsView"]): ListColumn<CalibrationRow>[] => [
  {
    key: "id",
    title: "#Sl No",
    width: 80,
    render: (row) => (
      <button
        type="button"
        className="klvr-button-link"
        aria-label={`Open calibration ${row.id}`}
        onClick={() => open(row)}
      >
        {row.id}
      </button>
    ),
  },
  { key: "time", title: "Date & Time", width: 180, render: ({ time }) => time },
  { key: "duration", title: "Duration", width: 120, render: ({ duration }) => duration },
  { key: "calibration", title: "Calibration Type", width: 150, render: ({ calibration }) => calibration },
  { key: "thing", title: "Thing", width: 200, render: ({ thing }) => <strong title={thing}>{thing}</strong> },
  {
    key: "parameter",
    title: "Parameter",
    width: 150,
    render: ({ parameter }) => parameter && <AntTag title={parameter}>{parameter}</AntTag>,
  },
  { key: "status", title: "Status", width: 150, render: statusOf },
];

/** The address keeps the page's number. */
export function CalibrationTable({ rows, current, size, onTurn, openDetailsView }: Props) {
  const card = (row: CalibrationRow) => (
    <RowCard
      title={row.thing || `#${row.id}`}
      caption={`#${row.id} | ${row.time}`}
      corner={statusOf(row)}
      facts={[
        ["Calibration Type", row.calibration],
        ["Duration", row.duration],
        ["Parameter", row.parameter || "-"],
      ]}
      onOpen={() => openDetailsView(row)}
    />
  );
  return (
    <div id="calibration_table">
      <PagedRows
        {...turnedPage(rows, current, size)}
        columns={columnsOf(openDetailsView)}
        card={card}
        emptyText="No calibrations in this period."
        onRowPress={openDetailsView}
        jumps
        onTurn={onTurn}
      />
    </div>
  );
}
