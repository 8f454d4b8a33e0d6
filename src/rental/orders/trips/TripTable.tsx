import InfoCircleOutlined from "@ant-design/icons/InfoCircleOutlined";
import { AntPopover } from "@/kit/controls/AntPopover";
import { AntTable } from "@/kit/controls/AntTable";
import type { TripTableRow } from "./figures";

const BEGAN_BEFORE =
  "Trip started prior to order initiation. Displayed data represents the entire trip duration.";
const ENDED_AFTER =
  "Trip ended after the order was stopped. Displayed data represents the entire trip duration.";

const timeWith = (time: string, remark: string | false) => (
  <span className="drive-time">
    {time}
    {remark && (
      <AntPopover content={<p className="drive-remark">{remark}</p>} trigger={["hover", "focus"]}>
        <button type="button" aria-label={remark}>
          <InfoCircleOutlined />
        </button>
      </AntPopover>
    )}
  </span>
);

const figure = (title: string, unit: string, dataIndex: keyof TripTableRow, width: number) => ({
  title: (
    <>
      {title}
      <small>({unit})</small>
    </>
  ),
  dataIndex,
  width,
  align: "center" as const,
});

const WIDE = 1200;

function getTripColumns() {
  const fixed = window.innerWidth >= WIDE && ("left" as const);
  const time = { width: 110, align: "center" as const };
  return [
    { title: "Sl No", dataIndex: "sl_no", width: 56, fixed },
    { title: "Date", dataIndex: "date", width: 108, fixed },
    {
      ...time,
      title: "On Time",
      render: (row: TripTableRow) => timeWith(row.on_time, row.beganBefore && BEGAN_BEFORE),
    },
    {
      ...time,
      title: "Off Time",
      render: (row: TripTableRow) => timeWith(row.off_time, row.endedAfter && ENDED_AFTER),
    },
    figure("Runhour", "HH:MM:SS", "runhour", 110),
    figure("Distance", "Km", "distance", 90),
    figure("Fuel Before Trip", "L", "start_fuel", 126),
    figure("Fuel Consumed", "L", "fuel_cons", 126),
    figure("Fuel After Trip", "L", "end_fuel", 120),
    figure("Mileage", "Km/L", "mileage", 80),
    figure("Average Speed", "Km/Hr", "speed", 120),
  ];
}

export const TripTable = ({ rows }: { rows: readonly TripTableRow[] }) => (
  <AntTable<TripTableRow>
    className="drive-table"
    rowKey="trip_id"
    size="small"
    pagination={false}
    scroll={{ x: 1100 }}
    // Lets the keyboard scroll it sideways.
    onHeaderRow={() => ({ tabIndex: 0 })}
    columns={getTripColumns()}
    dataSource={rows}
  />
);
