import { processThingsList } from "../digest";
import { listOf } from "../lenient";
import type { DetailsUpdate, LatestDataRecord, ThingsListResponse } from "../records";

/** What a newly loaded list of things would have said live: their values, and all that is known of them. */
export function messagesOf(reply: ThingsListResponse): {
  data: LatestDataRecord[];
  details: DetailsUpdate[];
} {
  return {
    data: processThingsList(reply).latest_parameter_data,
    details: listOf(reply.things).map((thing) => ({
      entity_type: "thing",
      entity_id: thing.id,
      details: thing,
      isWhole: true,
    })),
  };
}
