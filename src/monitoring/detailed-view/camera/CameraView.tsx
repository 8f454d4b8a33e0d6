import VideoCameraOutlined from "@ant-design/icons/VideoCameraOutlined";
import { delay } from "es-toolkit";
import { sendCameraCommand } from "@/data/endpoints/cameras";
import { findByThing } from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { IpCameraControlPad } from "./IpCameraControlPad";
import { IpCameraStreamPlayer } from "./IpCameraStreamPlayer";
import { canStream } from "./stream";
import "./camera-view.css";

const PICTURE_ID = "streaming_player";

/** How long a press moves the camera, in milliseconds. */
const A_PRESS = 200;

/** A station is seen by a camera that is a thing of its own. */
const cameraIdOf = ({ id, category, thing_details }: Thing) =>
  (category === ThingCategoryId.eqmsStation && thing_details?.camera_id) || id;

function tell(hasFollowed: boolean) {
  if (!hasFollowed) notifyUser("error", "The camera could not be moved.", "corner");
}

/** What a camera sees, live or as a still, and the pad that turns it. */
export function CameraView({ thing, totalData }: SubViewProps) {
  const camera_id = cameraIdOf(thing);
  const camera = findByThing(totalData.things, camera_id) ?? findByThing(totalData.unlisted, camera_id);
  const streamLink = camera?.thing_details?.stream_url;
  const thumbnail = thing.thing_details?.thumbnail;

  const attempt = async (command: string) =>
    (await outcomeOf(sendCameraCommand({ cmd: command, cam: camera_id }))).kind === "done";
  // A stop goes out twice if need be: the camera would turn on and on.
  const send = async (command: string) =>
    (await attempt(command)) || (command.startsWith("stop") && attempt(command));
  const ipControl = async (command: string) => {
    const hasFollowed = await send(command);
    tell(hasFollowed);
    return hasFollowed;
  };
  const doPTZControl = async (start: string, stop: string) => {
    // The stop goes out also when the page is left by then.
    const steps = await Promise.all([send(start), delay(A_PRESS).then(() => send(stop))]);
    tell(steps.every(Boolean));
  };

  const picture = () => {
    if (streamLink && canStream) {
      return <IpCameraStreamPlayer id={PICTURE_ID} streamLink={streamLink} thumbnail={thumbnail} />;
    }
    if (thumbnail) {
      return (
        <div className="camera-picture">
          <img id={PICTURE_ID} src={thumbnail} alt={thing.name} />
        </div>
      );
    }
    return (
      <div id={PICTURE_ID} className="camera-none">
        <VideoCameraOutlined aria-hidden />
        <p>{streamLink ? "This browser can't play the camera's film." : "This camera sends no picture."}</p>
      </div>
    );
  };
  return (
    <div className="camera-view klvr-card">
      {picture()}
      {(streamLink || thumbnail) && <IpCameraControlPad ipControl={ipControl} doPTZControl={doPTZControl} />}
    </div>
  );
}
