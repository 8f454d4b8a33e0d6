import { type CellProps, CustomerCell, getLastUpdatedTime } from "../list/cells";
import { functionalLabel } from "../shared/functional-status";
import type { Details } from "./load";
import { DataPushFact, dayText, DevicesFact, Fact, MachineInfo, ParameterTabs, ThingPicture } from "./parts";

/** Only shows: the changes are made in the list that it stands in. */
export function WideDetails({ row, view, details }: CellProps & { details: Details }) {
  const { record } = details;
  const isIot = row.is_iot_enabled > 0;
  return (
    <div id="thing_details_desktop" className="thing-details-columns">
      <div>
        <dl className="klvr-card thing-facts">
          {isIot && (
            <>
              <Fact label="Connectivity Status">
                <strong className={row.active_status === "online" ? "thing-good" : undefined}>
                  {row.active_status.toUpperCase()}
                </strong>
              </Fact>
              <Fact label="Last Data Received at">
                {getLastUpdatedTime(view.time_format, row.thing.last_data_received_time, "Never")}
              </Fact>
            </>
          )}
          <Fact label="Thing Type">{row.type_name}</Fact>
          <Fact label="IoT enabled">{isIot ? "Yes" : "NO"}</Fact>
          {isIot && <DevicesFact devices={row.devices} />}
          <Fact label="Customer">
            <CustomerCell
              row={view.context === "application" ? { ...row, customer_name: details.customer_name } : row}
              view={view}
            />
          </Fact>
          <Fact label="Subscribed On">{dayText(record.subscription_start_time)}</Fact>
          {Number(record.is_rental) > 0 && (
            <>
              <Fact label="Functional Status">{functionalLabel(record.functional_status)}</Fact>
              <Fact label="Rental Status">{record.rental_status}</Fact>
            </>
          )}
          {isIot && <Fact label="Data Availability">{row.data_availability} %</Fact>}
          <DataPushFact record={record} />
        </dl>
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
