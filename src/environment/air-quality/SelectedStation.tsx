import type { PageProps } from "@/data/access";
import { getAqiParameters } from "@/data/air-quality";
import type { LatestRow } from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
import { RENEWAL } from "@/data/time";
import { LiveAsking, type LiveList } from "@/monitoring";
import { AirQualityStationPanel } from "./AirQualityStationPanel";
import { AirQualityStationDetails } from "./details/AirQualityStationDetails";
import { getAqiDetailData } from "./station-index";

/** What an address shows that names none of the customer's stations. */
const unknownThing: Thing = { id: 0, name: "No Thing Found", category: ThingCategoryId.environmentStation };
const noRow: LatestRow = { thing_id: 0, time: 0, type: "raw", data: {} };

interface Props {
  page: PageProps;
  live: LiveList;
  thing?: Thing;
  row?: LatestRow;
  panelClose(): void;
}

/** The panel beside the map and the details below it, which share the station's index. */
export function SelectedStation({ page, live, thing = unknownThing, row = noRow, panelClose }: Props) {
  return (
    <LiveAsking
      live={live}
      every={RENEWAL}
      ask={() => getAqiDetailData(page, thing)}
      waits={getAqiParameters(thing).length === 0}
    >
      {(index) => {
        const station = { page, thing, row, index };
        return (
          <>
            <AirQualityStationPanel {...station} panelClose={panelClose} />
            {thing !== unknownThing && <AirQualityStationDetails {...station} live={live} />}
          </>
        );
      }}
    </LiveAsking>
  );
}
