import type { Id } from "../requests/endpoint";
import type { ThingCommand } from "../records";
import { NOT_ANSWERED, NOT_SENT } from "./connection";
import {
  channelOfPeriod,
  SocketMessage,
  type ApplicationEventsSubscription,
  type CalibrationRequest,
  type ChannelSubscription,
  type CommandAnswer,
  type CommandRequest,
  type EntityDetailsSubscription,
  type ServiceDetailsSubscription,
} from "./events";
import type { PlatformSocket } from "./open";

/*
 * What pages ask of the platform's socket. A subscription holds for one connection, so pages
 * send theirs on every "connect"; one that comes while there is no connection does nothing.
 */
type Sender = Pick<PlatformSocket, "connected" | "emit">;
type Asker = Pick<PlatformSocket, "ask">;
type Answered = (answer: CommandAnswer) => void;

export function subscribeToThingsData(
  socket: Sender,
  thing_ids: readonly Id[] | undefined,
  aggregation_period = 0,
): void {
  if (!socket.connected) return;
  const channel_name = channelOfPeriod[aggregation_period] ?? channelOfPeriod[0]!;
  for (const station_id of thing_ids ?? []) {
    const subscription: ChannelSubscription = { channel_name, station_id };
    socket.emit(SocketMessage.subscribeToChannel, subscription);
  }
}

export function subscribeToApplicationEvents(socket: Sender, client_id: Id, application_id: Id): void {
  const subscription: ApplicationEventsSubscription = { client_id, application_id };
  socket.emit(SocketMessage.subscribeToApplicationEvents, subscription);
}

export function subscribeToEntityDetails(socket: Sender, entity_ids: Id[], entity_type: string): void {
  const subscription: EntityDetailsSubscription = { entity_ids, entity_type };
  socket.emit(SocketMessage.subscribeToEntityDetails, subscription);
}

export function subscribeToServiceDetails(socket: Sender, service_id: Id): void {
  const subscription: ServiceDetailsSubscription = { service_id };
  socket.emit(SocketMessage.subscribeToServiceDetails, subscription);
}

/** The callback runs exactly once, also when nothing could be sent or no answer came. */
async function ask(socket: Asker | undefined, name: string, request: object, answered: Answered) {
  const refusal = (message: string): CommandAnswer => ({ status: "failure", message });
  if (!socket) return answered(refusal(NOT_SENT));
  const answer = await socket
    .ask<CommandAnswer>(name, request)
    .catch((error: Error) => refusal(error.message));
  answered(answer ?? refusal(NOT_ANSWERED));
}

/** The password is what the user typed to confirm; it goes nowhere but into this message. */
export function triggerThingCommand(
  socket: Asker | undefined,
  command: ThingCommand,
  password: string,
  thing_id: Id,
  client_id: Id,
  application_id: Id,
  answered: Answered,
): void {
  const request: CommandRequest = { command, password, thing_id, client_id, application_id };
  void ask(socket, SocketMessage.triggerThingCommand, request, answered);
}

export function startServiceCalibration(socket: Asker, calibration_id: Id, answered: Answered): void {
  const request: CalibrationRequest = { calibration_id };
  void ask(socket, SocketMessage.startCalibration, request, answered);
}
