import { clamp } from "es-toolkit";
import { sight, yard } from "./yard";

/** Where a camera looks: away from straight ahead, in points of the yard, and how close. */
export interface Gaze {
  pan: number;
  tilt: number;
  zoom: number;
}

/** How each move turns the camera. */
const moves: Record<string, Partial<Gaze>> = {
  TopLeft: { pan: -1, tilt: -1 },
  Left: { pan: -1 },
  BottomLeft: { pan: -1, tilt: 1 },
  Up: { tilt: -1 },
  Down: { tilt: 1 },
  TopRight: { pan: 1, tilt: -1 },
  Right: { pan: 1 },
  BottomRight: { pan: 1, tilt: 1 },
  ZoomIn: { zoom: 1 },
  ZoomOut: { zoom: -1 },
  AutoPan: { pan: 0.3 },
};

/** Points of the yard in a second. */
const PACE = 400;
const CLOSEST = 4;

const straight: Gaze = { pan: 0, tilt: 0, zoom: 1 };
const still: Gaze = { pan: 0, tilt: 0, zoom: 0 };

/** A camera that can be turned. */
export class Head {
  private gaze = straight;
  private pace = still;
  private isAutomatic = false;
  private since = 0;

  /** Where it looks at a moment, in seconds; never a moment before the last one. */
  at(time: number): Gaze {
    const passed = time - this.since;
    this.since = time;
    const { pan, tilt, zoom } = this.gaze;
    const near = clamp(zoom * 2 ** (this.pace.zoom * passed), 1, CLOSEST);
    const [width, height] = [sight.width / near, sight.height / near];
    const step = (PACE * passed) / near;
    const middle = { x: sight.width / 2, y: sight.height / 2 };
    const turned = clamp(
      pan + this.pace.pan * step,
      yard.left + width / 2 - middle.x,
      yard.right - width / 2 - middle.x,
    );
    // Left to itself the camera turns back at the ends.
    if (this.isAutomatic && passed > 0 && turned === pan) this.pace = { ...this.pace, pan: -this.pace.pan };
    this.gaze = {
      pan: turned,
      tilt: clamp(
        tilt + this.pace.tilt * step,
        yard.top + height / 2 - middle.y,
        yard.bottom - height / 2 - middle.y,
      ),
      zoom: near,
    };
    return this.gaze;
  }

  /** Follows a command such as "startLeft" or "stopLeft"; tells whether there is one of that name. */
  follow(command: string, time: number): boolean {
    const [, verb, name = ""] = /^(start|stop)(\w+)$/.exec(command) ?? [];
    const move = moves[name];
    if (!move) return false;
    this.at(time);
    this.isAutomatic = command === "startAutoPan";
    this.pace = verb === "start" ? { ...still, ...move } : still;
    return true;
  }
}
