import VideoCameraOutlined from "@ant-design/icons/VideoCameraOutlined";
import { sendCameraCommand } from "@/data/endpoints/cameras";
import { findByThing } from "@/data/live";
import { ThingCategoryId, type Thing } from "@/data/records";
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

/** What a camera sees, live or as a still, and the pad that turns it. */
export function CameraView({ thing, totalData }: SubViewProps) {
  const camera_id = cameraIdOf(thing);
  const streamLink = findByThing(totalData.things, camera_id)?.thing_details?.stream_url;
  const thumbnail = thing.thing_details?.thumbnail;

  // Whoever sees the picture sees whether the camera followed.
  const ipControl = (command: string) => void sendCameraCommand(command, camera_id).catch(() => {});
  const doPTZControl = (start: string, stop: string) => {
    ipControl(start);
    // Also when the page is left by then: the camera would turn on and on.
    setTimeout(() => ipControl(stop), A_PRESS);
  };

  if (!streamLink && !thumbnail) {
    return (
      <div id={PICTURE_ID} className="camera-view camera-none klvr-card">
        <VideoCameraOutlined aria-hidden />
        <p>This camera sends no picture.</p>
      </div>
    );
  }
  return (
    <div className="camera-view klvr-card">
      {streamLink && canStream ? (
        <IpCameraStreamPlayer id={PICTURE_ID} streamLink={streamLink} thumbnail={thumbnail} />
      ) : (
        <div className="camera-picture">
          <img id={PICTURE_ID} src={thumbnail} alt={thing.name} />
        </div>
      )}
      <IpCameraControlPad ipControl={ipControl} doPTZControl={doPTZControl} />
    </div>
  );
}
