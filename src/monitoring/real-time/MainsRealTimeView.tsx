import { useState } from "react";
import type { PageProps } from "@/data/access";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { mainsHeader } from "../one-thing/kinds";
import { OneThingPage } from "../one-thing/OneThingPage";
import type { OneThingOptions } from "../one-thing/options";
import { MainsGauges } from "../pieces/gauges/MainsGauges";
import type { SubViewProps } from "../pieces/sub-view-props";
import { LastValues } from "./LastValues";
import { buildGauges } from "./records/builder";
import { electricalMachineTable } from "./records/standard";

const options: OneThingOptions = {
  id: "real_time",
  view: "real-time",
  things: { hasPartnerList: true },
  header: mainsHeader,
};

function Dials({ thing, row, digest, vendor_id }: SubViewProps & Pick<PageProps, "vendor_id">) {
  // Dials keep their order when the window changes.
  const [width] = useState(window.innerWidth);
  const machine = { thing, row, param_data: digest.param_data, vendor_id, width };
  const record = buildGauges(machine, electricalMachineTable(machine));
  const isEmpty = Object.keys(record.main).length + record.minorParams.length === 0;
  if (isEmpty) return <NoDataComponent text="No Data Found" />;
  return (
    <div>
      <LastValues row={row} />
      <MainsGauges mains_obj={record} />
    </div>
  );
}

/** What one electrical machine takes from the mains. */
export const MainsRealTimeView = (page: PageProps) => (
  <OneThingPage page={page} options={options}>
    {(subject) => <Dials {...subject} vendor_id={page.vendor_id} />}
  </OneThingPage>
);
