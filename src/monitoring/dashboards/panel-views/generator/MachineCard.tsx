import { memo, useEffect } from "react";
import type { PageProps } from "@/data/access";
import type { ThingsDigest } from "@/data/digest";
import { getActiveFaults } from "@/data/faults";
import { fuelFlagsOf } from "@/data/generator-figures";
import type { LatestRow } from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
import { failureIn, type Failure } from "@/data/requests/outcome";
import type { PlatformSocket } from "@/data/socket";
import { SummingUp } from "../../../pieces/machines/SummingUp";
import { getPanelData, type MachineHistory } from "../../../pieces/panel-card/panel-record";
import type { PanelViewOptions } from "./options";

interface Props {
  page: PageProps;
  options: Pick<PanelViewOptions, "panel" | "Card" | "is_fuel_remove">;
  thing: Thing;
  row: LatestRow;
  /** The newest values and their time: the row itself stays the same object. */
  values: LatestRow["data"];
  time: number;
  status: string;
  digest: ThingsDigest;
  history?: MachineHistory;
  maintenance?: string;
  socket?: PlatformSocket;
  isFound: boolean;
  /** Counts the connections that came back: what happened meanwhile is not known. */
  gaps: number;
  onSight(thing_id: number, condition: string): void;
  /** Asks once more for what could not be loaded. */
  onRetry(thing_id: number): void;
  /** Why the page's own part of the card could not be loaded, either. */
  failure?: Failure;
  onExpand?(thing_id: number): void;
}

/** Drawn again only when its own machine changes. */
export const MachineCard = memo(function MachineCard(props: Props) {
  const { page, options, thing, row, status, history, gaps, onSight } = props;
  // After a start, a stop or a fault, the last run and the last fault are others.
  const condition = [gaps, status, ...getActiveFaults(thing, row).map(({ key }) => key)].join();
  useEffect(() => onSight(thing.id, condition), [thing.id, condition, onSight]);
  const data = getPanelData({
    thing,
    row,
    digest: props.digest,
    ...history,
    maintenance: props.maintenance,
    plan: page.plan_description,
    vendor_id: page.vendor_id,
    time_format: page.user_preferences.time_format,
    options: options.panel,
  });
  const { Card } = options;
  return (
    <>
      <SummingUp status={status} missions={history?.missions} onEnd={() => props.onRetry(thing.id)} />
      <Card
        {...fuelFlagsOf(thing)}
        data={thing.category === ThingCategoryId.fuelTank ? { ...data, fuel_tank_status: status } : data}
        socket={props.socket}
        client_id={page.client_id}
        application_id={page.application_id}
        vendor_id={page.vendor_id}
        plan_description={page.plan_description}
        getRemoteAccess={page.getRemoteAccess()}
        is_fuel_remove={options.is_fuel_remove}
        onExpand={props.onExpand}
        failure={failureIn(props.failure, history?.runsFailure, history?.faults)}
        onRetry={() => props.onRetry(thing.id)}
        className={props.isFound ? "searched-panel" : undefined}
      />
    </>
  );
});
