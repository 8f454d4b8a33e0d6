import { figureText } from "@/data/generator-figures";
import { AntTable } from "@/kit/controls/AntTable";
import type { Figures, TerritoryRow } from "../breakup";

export type TerritoryTab = "compliance" | "metrics";

const column = (title: string, dataIndex: keyof Figures) => ({ title, dataIndex, align: "right" as const });

const coloured = (title: string, key: keyof Figures, colour: "red" | "brown") => ({
  ...column(title, key),
  onCell: () => ({ className: `site-ds-table-${colour}` }),
});

const measure = (title: string, key: keyof Figures, unit?: string) => ({
  ...column(title, key),
  render: (value: number) =>
    Number.isNaN(value) ? (
      "-"
    ) : (
      <>
        {figureText(value)} <small>{unit}</small>
      </>
    ),
});

const groups = {
  compliance: [
    {
      title: "Things",
      children: [
        column("Total Things", "total_things"),
        column("Offline Things", "offline_things"),
        column("Compliance", "compliance"),
        coloured("Non-Compliance", "non_compliance", "brown"),
      ],
    },
    {
      title: "Work Orders",
      children: [
        coloured("Open Tickets", "open_tickets", "red"),
        coloured("Critical Overdue", "critical_overdue", "red"),
        coloured("Critical", "critical", "red"),
        coloured("Overdue", "overdue", "red"),
      ],
    },
    {
      title: "Devices",
      children: [
        column("Total Devices", "total_devices"),
        coloured("Offline Devices", "offline_devices", "brown"),
      ],
    },
  ],
  metrics: [
    {
      title: "Things",
      children: [
        column("Total Things", "total_things"),
        column("Energy Assets", "energy_assets"),
        column("DG Sets", "dg_sets"),
      ],
    },
    {
      title: "DG Sets (this month value)",
      children: [
        measure("Total Runhour", "total_runhour", "Hrs"),
        measure("Energy Generated", "total_energy", "kWh"),
        measure("Fuel Consumed", "fuel_consumption", "L"),
        measure("Fuel Remaining", "fuel_remaining", "L"),
      ],
    },
    {
      title: "Energy Assets (this month value)",
      children: [
        measure("Energy Consumption", "energy_consumption", "kWh"),
        measure("Predictive cost (Rs)", "cost_per_facility"),
      ],
    },
  ],
};

interface Props {
  /** Of the first column. */
  title: string;
  tab: TerritoryTab;
  rows: TerritoryRow[];
}

/** The frame scrolls, and takes the focus so that keys can scroll it. */
export const SiteTerritoryTable = ({ title, tab, rows }: Props) => (
  // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- see above
  <section className="site-ds-table" aria-label={title} tabIndex={0}>
    <AntTable<TerritoryRow>
      size="small"
      bordered
      pagination={false}
      dataSource={rows}
      columns={[{ title, dataIndex: "territory", className: "site-ds-table-name" }, ...groups[tab]]}
    />
  </section>
);
