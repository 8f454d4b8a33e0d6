import { isDesk, isPhone } from "@/data/screen";
import type { TimeRange } from "@/data/time";
import type { CustomizableColumn } from "@/kit/tables/CustomizableTable";
import {
  assetColumns,
  type AvailabilityRow,
  availabilityTitles,
  deviceColumns,
  getAvailabilityBand,
  OVERALL,
} from "./rows";

type Column = CustomizableColumn<AvailabilityRow>;

/** The name stays in sight, and must leave a phone room for the figures. */
const nameColumn = (): Column => ({
  render: (name: string) => <strong>{name}</strong>,
  ...(isPhone() && { width: 130 }),
});

const assetColumn = (column: (typeof assetColumns)[number]): Column => ({
  ...column,
  pdf_title: column.title,
  align: column.dataIndex.endsWith("_name") ? "left" : "center",
  ...(column.dataIndex === "thing_name" && nameColumn()),
});

const deviceColumn = (column: (typeof deviceColumns)[number]): Column => ({
  ...column,
  pdf_title: column.title,
  align: "center",
  render: (_, { devices }) => devices.map((device) => <div key={device.id}>{device[column.dataIndex]}</div>),
});

const percentColumn = (title: string): Column => ({
  key: title,
  title,
  width: isPhone() ? 128 : 190,
  align: "center",
  // Many columns stand before the figure that the report is about.
  fixed: title === OVERALL && isDesk() && "end",
  render: (_, { availability }) => availability[title] ?? "-",
  onCell({ availability }) {
    const background = getAvailabilityBand(availability[title]);
    // On the red band nothing lighter can be read.
    return { style: background ? { background, color: "black" } : undefined };
  },
});

export const getTableColumns = (range: TimeRange): Column[] => [
  ...assetColumns.map(assetColumn),
  ...deviceColumns.map(deviceColumn),
  ...availabilityTitles(range).map(percentColumn),
];
