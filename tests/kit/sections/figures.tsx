import { useState } from "react";
import { groupThingsByStatus } from "@/data/things";
import { DashboardKpis } from "@/kit/figures/DashboardKpis";
import { FlipMeter } from "@/kit/figures/FlipMeter";
import { FuelTankGauge } from "@/kit/figures/FuelTankGauge";
import { Kpis } from "@/kit/figures/Kpis";
import type { KpiItem } from "@/kit/figures/KpiRow";
import { MapsOpener } from "@/kit/figures/MapsOpener";
import { ParameterWithValue } from "@/kit/figures/ParameterWithValue";
import { ThingStatusCounts } from "@/kit/figures/ThingStatusCounts";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { CardGrid } from "@/kit/lists/CardGrid";
import { Piece, Pieces } from "../Piece";

const states: KpiItem[] = [
  { key: "all_things", name: "All DGs", value: 46 },
  { key: "running", name: "Running", value: 12 },
  { key: "switch_off", name: "Stopped", value: 30 },
  { key: "offline", name: "Not Connected", value: 4 },
];

function Filter() {
  const [active, setActive] = useState<KpiItem["key"]>("running");
  return (
    <DashboardKpis
      data={states}
      activeKpi={active}
      kpiOnClick={setActive}
      rowGutter={{ xxl: 100, xl: 50, lg: 60, md: 40, sm: 15, xs: 10 }}
      colResponsive={{ xxl: 5, xl: 5, lg: 6, md: 6, sm: 6, xs: 6 }}
    />
  );
}

const machines = Array.from({ length: 500 }, (_, id) => ({
  id,
  on_off_moving_status: String(id % 3),
  status_options: ["Running", "Stopped"],
}));

export default function Figures() {
  return (
    <Pieces>
      <div className="kit-piece-wide">
        <Filter />
      </div>
      <div className="kit-piece-wide">
        <Kpis data={[...states, { key: "co", name: "CO<sub>2</sub>", value: "12 kg" }]} />
      </div>
      <Piece name="FuelTankGauge: 40, 2, 150, 0 per cent, and without a capacity">
        <div style={{ display: "flex", flexWrap: "wrap", gap: 16 }}>
          <FuelTankGauge tankCapacity={200} tankLevel={40} />
          <FuelTankGauge tankCapacity="12000" tankLevel={2} />
          <FuelTankGauge tankCapacity={990} tankLevel={150} />
          <FuelTankGauge tankCapacity={200} tankLevel={0} />
          <FuelTankGauge tankLevel={40} tankCapacity="" />
        </div>
      </Piece>
      <Piece name="FlipMeter">
        <FlipMeter value="31809" /> <FlipMeter value="07:25" /> <FlipMeter value="NA" />
      </Piece>
      <Piece name="ParameterWithValue">
        <ParameterWithValue
          headText="Generator"
          paramWithValue={{
            parameterData: [
              { name: "Lifetime Runhour", value: "1204:30 Hrs" },
              { name: "Load", value: "42 kW" },
            ],
            config: { display_style: "flex", position: "inverted" },
          }}
        />
        <ParameterWithValue
          paramWithValue={{ parameterData: [{ name: "Last Fuel Filled", value: "80 L" }] }}
        />
        <ParameterWithValue />
      </Piece>
      <Piece name="MapsOpener, ThingTypeImage">
        <div style={{ display: "flex", flexWrap: "wrap", alignItems: "center", gap: 16 }}>
          <MapsOpener lat={12.9} lng={0} />
          <MapsOpener lat={12.9} lng={77.5} onlyIcon />
          <ThingTypeImage title="Generator" show_status status="online" background="var(--surfaceQuiet)" />
          <ThingTypeImage show_status />
        </div>
      </Piece>
      <Piece name="ThingStatusCounts">
        <ThingStatusCounts data={groupThingsByStatus(machines)} status_options={["Running", "Stopped"]} />
      </Piece>
      <Piece name="CardGrid: only the cards near the screen are drawn" wide>
        <CardGrid
          label="Machines"
          items={machines}
          keyOf={({ id }) => id}
          cardHeight={80}
          divider={{ after: 3, content: <hr /> }}
        >
          {({ id }) => <div className="klvr-card">Machine {id}</div>}
        </CardGrid>
      </Piece>
    </Pieces>
  );
}
