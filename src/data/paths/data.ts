/*
 * Describes the requests that read measured data, events, faults, machine runs and the
 * availability of data. Nothing here changes a record by its path; the longer queries use
 * `question` where the others use `get`.
 */
import { platform, type Reply } from "../requests/endpoint";
import type {
  DataAvailability,
  DataAvailabilityList,
  EventsReply,
  FaultsReply,
  MissionsReply,
  SiteDataReply,
  ThingDataReply,
  ThingDebugData,
} from "../records";

/**
 * Shared start of the paths within one application; its exact text stays in the type.
 */
const application = "/clients/{client_id}/applications/{application_id}" as const;

export const thingsData = platform.question(`${application}/things/data`).replies<ThingDataReply>();
export const sitesData = platform.question(`${application}/sites/data`).replies<SiteDataReply>();

export const eventsList = platform.get(`${application}/events/list`).replies<EventsReply>();
/** Client and application may be "all". */
export const vendorEventsList = platform
  .get("/vendors/{vendor_id}/clients/{client_id}/applications/{application_id}/events/list")
  .replies<EventsReply>();
/** With the query key thing_id for a single thing. */
export const faultsList = platform.get(`${application}/faults/list`).replies<FaultsReply>();

/** Runs of machines; the query stands in the body. */
export const missionList = platform.question("/missions/list").replies<MissionsReply>();
/**
 * Gives the same reply type as `missionList`, but client and application stand in the path here,
 * whereas that one has no placeholders.
 */
export const tripsList = platform.get(`${application}/trips/list`).replies<MissionsReply>();

export const dataAvailabilityList = platform
  .question("/clients/{client_id}/data-availability/list")
  .replies<Reply<DataAvailabilityList>>();
/**
 * Availability of one thing within its application; the list above needs only the client.
 */
export const thingDataAvailability = platform
  .get(`${application}/things/{thing_id}/data-availability`)
  .replies<Reply<{ data_availability: DataAvailability[] }>>();
export const thingDebugData = platform
  .get(`${application}/things/{thing_id}/debug`)
  .replies<Reply<ThingDebugData>>();
