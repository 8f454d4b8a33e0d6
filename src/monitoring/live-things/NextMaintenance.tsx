import type { ReactNode } from "react";
import { askMaintenanceOrders, getMaintenanceDueText } from "@/data/maintenance";
import type { Id } from "@/data/requests/endpoint";
import { done } from "@/data/requests/outcome";
import { RENEWAL } from "@/data/time";
import { LiveAsking } from "./LiveAsking";
import type { LiveList } from "./options";

interface Props {
  client_id: Id;
  thing_id: Id;
  live: Pick<LiveList, "listen">;
  children(text?: string): ReactNode;
}

/** Gives the line about a thing's next maintenance. No message tells of work orders. */
export const NextMaintenance = ({ client_id, thing_id, live, children }: Props) => (
  <LiveAsking live={live} every={RENEWAL} ask={() => askMaintenanceOrders(client_id)}>
    {({ data, failure }) => children(getMaintenanceDueText(data ? done(data) : failure, thing_id))}
  </LiveAsking>
);
