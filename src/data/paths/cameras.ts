import { cameras, type ReplyState } from "../requests/endpoint";

/** Turns a camera: the query says which one, and how. */
export const cameraCommand = cameras.get("command").replies<ReplyState>();
