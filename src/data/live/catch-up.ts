import { processThingsList } from "../digest";
import { listOf } from "../lenient";
import type { DetailsUpdate, LatestDataRecord, ThingsListResponse } from "../records";

/** What a newly loaded list of things would have said live: its values, and what remote control goes by. */
export function messagesOf(reply: ThingsListResponse): {
  data: LatestDataRecord[];
  details: DetailsUpdate[];
} {
  return {
    data: processThingsList(reply).latest_parameter_data,
    details: listOf(reply.things).map(({ id, commands, thing_details }) => ({
      entity_type: "thing",
      entity_id: id,
      details: { commands, thing_details: { dg_lock_status: thing_details?.dg_lock_status } },
    })),
  };
}
