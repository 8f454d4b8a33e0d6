import type { DetailsUpdate, Event, LatestDataRecord, ThingCommand } from "../records";

/**
 * The messages of the platform's event socket, for the client and the demo platform alike.
 * What the client sends travels as JSON text, what it receives as objects.
 */
export const SocketMessage = {
  subscribeToChannel: "subscribe_to_channel",
  subscribeToApplicationEvents: "subscribe_to_application_events",
  subscribeToEntityDetails: "subscribe_to_entity_details",
  subscribeToServiceDetails: "subscribe_to_service_details",
  /** Both are acknowledged with a `CommandAnswer`. */
  triggerThingCommand: "trigger_thing_command",
  startCalibration: "svc::rc::start",

  newData: "new_data_generated_for_station",
  newEvent: "new_event_generated",
  detailsUpdated: "details_updated",
  calibrationFailed: "svc::rc::error_occurred",
} as const;

/** Seconds that a row covers, and the channel that pushes such rows. */
export const channelOfPeriod: Readonly<Record<number, string>> = {
  0: "station-raw-data",
  300: "station-5-min-avg-data",
  900: "station-15-min-avg-data",
  3600: "station-1-hr-avg-data",
  86_400: "station-1-day-avg-data",
};

/** Given on connecting as the socket's `auth`; the session's cookie serves as well. */
export interface SocketSignIn {
  auth_token?: string;
}

export interface ChannelSubscription {
  channel_name: string;
  station_id: number | string;
}
export interface ApplicationEventsSubscription {
  client_id: number | string;
  application_id: number | string;
}
export interface EntityDetailsSubscription {
  entity_ids: (number | string)[];
  entity_type: string;
}
export interface ServiceDetailsSubscription {
  service_id: number | string;
}
export interface CommandRequest {
  command: ThingCommand;
  password: string;
  thing_id: number | string;
  client_id: number | string;
  application_id: number | string;
}
export interface CalibrationRequest {
  calibration_id: number | string;
}
export interface CommandAnswer {
  /** "success" when the platform accepted; anything else when it refused. */
  status: string;
  message?: string;
}

/** What arrives, by message name. */
export interface ReceivedMessages {
  [SocketMessage.newData]: LatestDataRecord;
  [SocketMessage.newEvent]: Event;
  [SocketMessage.detailsUpdated]: DetailsUpdate;
  [SocketMessage.calibrationFailed]: { message?: string };
}
