import { type Fact, Facts } from "@/kit/text/Facts";
import { StateTag } from "@/kit/text/StateTag";
import { type CellProps, CustomerCell, getLastUpdatedTime } from "../list/cells";
import { functionalLabel, rentalLabel } from "../shared/functional-status";
import { subscriptionDay, subscriptionZone } from "../shared/subscription-day";
import type { Details } from "./load";
import { dataPushFact, devicesFact, MachineInfo, ParameterTabs, ThingPicture } from "./parts";

/** Only shows: the changes are made in the list that it stands in. */
export function WideDetails({ row, view, details }: CellProps & { details: Details }) {
  const { record } = details;
  const isIot = row.is_iot_enabled > 0;
  const isRental = Number(record.is_rental) > 0;
  const connectivity = (
    <StateTag tone={row.active_status === "online" ? "good" : "neutral"}>
      {row.active_status.toUpperCase()}
    </StateTag>
  );
  const held = view.side === "customer" ? { ...row, customer_name: details.customer_name } : row;
  const { data_availability: share } = row;
  const facts: (Fact | false)[] = [
    isIot && ["Connectivity Status", connectivity],
    isIot && [
      "Last Data Received at",
      getLastUpdatedTime(view.time_format, row.thing.last_data_received_time, "Never"),
    ],
    ["Thing Type", row.type_name],
    ["IoT enabled", isIot ? "Yes" : "NO"],
    isIot && devicesFact(row.devices),
    ["Customer", <CustomerCell key="customer" row={held} view={view} />],
    [
      "Subscribed On",
      subscriptionDay(record.subscription_start_time, subscriptionZone(view.side, row.client_time_zone)),
    ],
    isRental && ["Functional Status", functionalLabel(record.functional_status)],
    isRental && ["Rental Status", rentalLabel(record.rental_status)],
    isIot && ["Data Availability (This Month)", share === undefined ? "-" : `${share} %`],
    dataPushFact(record),
  ];
  return (
    <div id="thing_details_desktop" className="thing-details-columns">
      <div>
        <section className="klvr-card">
          <Facts facts={facts} />
        </section>
        <section className="klvr-card">
          <h2>Machine Info</h2>
          <MachineInfo details={details} />
        </section>
      </div>
      <section className="klvr-card">
        <ThingPicture record={record} />
        {isIot && (
          <>
            <h2>Thing Parameters</h2>
            <ParameterTabs details={details} />
          </>
        )}
      </section>
    </div>
  );
}
