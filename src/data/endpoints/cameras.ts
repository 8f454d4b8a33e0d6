import type { Id } from "../requests/endpoint";
import * as paths from "../paths/cameras";
import { send } from "../requests/send";

/** `cmd` is one of the camera's own words, such as "startLeft" or "stopLeft". */
export const sendCameraCommand = ({ cmd, cam }: { cmd: string; cam: Id }) =>
  send(paths.cameraCommand, {}, { query: { cmd, cam } });
