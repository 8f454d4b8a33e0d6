import type { PageProps } from "@/data/access";
import type { LatestRow } from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { PartGuard } from "@/kit/feedback/PartGuard";
import type { LiveList } from "../live-things/options";
import { PhaseGauges } from "../pieces/gauges/PhaseGauges";
import { categoryOf } from "../pieces/thing-header/header";
import { LastValues } from "./LastValues";
import { genericTabs } from "./panels";
import { RealTimeTabs } from "./RealTimeTabs";
import { buildGauges } from "./records/builder";
import { categoryTable } from "./records/category";

interface Props {
  page: PageProps;
  thing: Thing;
  row: LatestRow;
  live: Pick<LiveList, "totalData" | "digest" | "socket">;
}

function RealTimeParamGauges({ thing, row, live: { totalData, digest } }: Props) {
  const table = categoryTable(thing, categoryOf(totalData.things_categories, thing));
  const record = buildGauges({ thing, row, param_data: digest.param_data }, table);
  if (Object.keys(record.main).length === 0) return <NoDataComponent text="No Data Found" />;
  return (
    <div>
      <LastValues row={row} />
      <PhaseGauges record={record} counters={table.counters} large={table.large} />
    </div>
  );
}

/** The dials of a thing of any kind, for whichever page keeps its row live. */
export const RealTimeBody = ({ page, thing, row, live }: Props) => (
  <PartGuard key={thing.id} name="The dials">
    {thing.category === ThingCategoryId.generator ? (
      <RealTimeTabs
        page={page}
        thing={thing}
        row={row}
        digest={live.digest}
        socket={live.socket}
        options={genericTabs}
      />
    ) : (
      <RealTimeParamGauges page={page} thing={thing} row={row} live={live} />
    )}
  </PartGuard>
);
