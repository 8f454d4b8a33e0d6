import type { PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import { AggregationPeriod } from "@/data/records";
import { now } from "@/data/time";
import { pathOf, type TimedPoint } from "./path";

/** The way of a thing since it began to move. */
export async function loadPath(
  { client_id, application_id }: Pick<PageProps, "client_id" | "application_id">,
  thing_id: number,
  since: number,
): Promise<TimedPoint[]> {
  const reply = await getThingsParameterData(
    {
      data_type: "raw",
      aggregation_period: AggregationPeriod.raw,
      parameters: ["lat", "long"],
      parameter_attributes: [],
      things: [thing_id],
      from_time: since || now() - 3600,
      upto_time: now(),
    },
    client_id,
    application_id,
  );
  return pathOf(reply.status === "success" ? (reply.data ?? []) : []);
}
