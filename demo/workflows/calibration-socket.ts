/*
 * Lets a user follow and start calibrations over a socket. Subscribers join a room for each
 * calibration, a start puts it into the shared set of running ones, and tellCalibrations sends
 * their state to the rooms. It has to be called again and again, as nothing here repeats it.
 */
import type { Server, Socket } from "socket.io";
import {
  type CalibrationRequest,
  type ServiceDetailsSubscription,
  SocketMessage,
} from "@/data/socket/events";
import type { Account } from "../accounts";
import { seenBy } from "../areas/visible";
import { failure } from "../replies";
import { listen } from "../socket-messages";
import { now } from "../world/clock";
import { type Calibration, calibrationOf, runOf } from "./calibrations";

const roomOf = ({ id }: Calibration) => `calibration ${id}`;

const running = new Set<Calibration>();

export function tellCalibrations(io: Server) {
  for (const calibration of running) {
    const details = runOf(calibration);
    // The details are already taken, so the final state with its result still goes out below,
    // once.
    if (details.result) running.delete(calibration);
    io.to(roomOf(calibration)).emit(SocketMessage.detailsUpdated, {
      entity_type: "service",
      entity_id: calibration.id,
      details,
    });
  }
}

export function serveCalibrations(io: Server, socket: Socket, user: Account) {
  const own = (id: unknown) => {
    const calibration = calibrationOf(id);
    return calibration && seenBy(user, calibration.asset.id) ? calibration : undefined;
  };

  listen<ServiceDetailsSubscription>(socket, SocketMessage.subscribeToServiceDetails, ({ service_id }) => {
    const calibration = own(service_id);
    if (calibration) void socket.join(roomOf(calibration));
  });

  listen<CalibrationRequest>(socket, SocketMessage.startCalibration, ({ calibration_id }, answer) => {
    const calibration = own(calibration_id);
    if (!calibration || calibration.start) {
      return answer(failure("This calibration can't be started."));
    }
    answer({ status: "success" });
    // The request has been answered with success by now, so a busy analyser is reported as an
    // event. The start stays unset, and the calibration can be tried again later.
    if ([...running].some(({ asset }) => asset === calibration.asset)) {
      return void socket.emit(SocketMessage.calibrationFailed, {
        message: "The analyser is busy with another run.",
      });
    }
    calibration.start = { at: now(), by: user.name };
    running.add(calibration);
    tellCalibrations(io);
  });
}
