import type { Id } from "../endpoint";
import * as paths from "../paths/cameras";
import { queryOf, send } from "../send";

/** `cmd` is one of the camera's own words, such as "startLeft" or "stopLeft". */
export const sendCameraCommand = (cmd: string, cam: Id) =>
  send(paths.cameraCommand, {}, { query: queryOf({ cmd, cam }) });
