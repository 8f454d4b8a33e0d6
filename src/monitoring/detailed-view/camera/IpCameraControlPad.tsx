import { useState, type ReactNode } from "react";
import ArrowUpOutlined from "@ant-design/icons/ArrowUpOutlined";
import SyncOutlined from "@ant-design/icons/SyncOutlined";
import ZoomInOutlined from "@ant-design/icons/ZoomInOutlined";
import ZoomOutOutlined from "@ant-design/icons/ZoomOutOutlined";
import "./control-pad.css";

interface Props {
  /** Sends one of the camera's words, and tells whether the camera has followed. */
  ipControl(command: string): Promise<boolean>;
  /** Sends the first at once and the second a moment later. */
  doPTZControl(start: string, stop: string): void;
}

interface PadButtonProps {
  name: string;
  id?: string;
  isPressed?: boolean;
  onPress(): void;
  children: ReactNode;
}

const PadButton = ({ name, id, isPressed, onPress, children }: PadButtonProps) => (
  <button type="button" id={id} title={name} aria-label={name} aria-pressed={isPressed} onClick={onPress}>
    {children}
  </button>
);

/** The camera's word for each direction, and how far the arrow turns from the one upwards. */
const directions: Record<string, [word: string, turn: number]> = {
  "Left-Up": ["TopLeft", -45],
  Up: ["Up", 0],
  "Right-Up": ["TopRight", 45],
  Left: ["Left", -90],
  Right: ["Right", 90],
  "Left-Down": ["BottomLeft", -135],
  Down: ["Down", 180],
  "Right-Down": ["BottomRight", 135],
};
const names = Object.keys(directions);
const BEFORE_MIDDLE = 4;

/** Turns a camera and zooms: each press moves it a little. */
export function IpCameraControlPad({ ipControl, doPTZControl }: Props) {
  const [isPanning, setPanning] = useState(false);
  /** The camera counts as turning until a stop has arrived: after a lost one the next press has to be another. */
  const autoPanControl = async () => {
    setPanning(true);
    const hasFollowed = await ipControl(isPanning ? "stopAutoPan" : "startAutoPan");
    if (hasFollowed === isPanning) setPanning(false);
  };
  const move = (word: string) => () => doPTZControl(`start${word}`, `stop${word}`);
  const arrow = (name: string) => {
    const [word, turn] = directions[name]!;
    return (
      <PadButton key={name} name={name} onPress={move(word)}>
        <ArrowUpOutlined rotate={turn} />
      </PadButton>
    );
  };
  return (
    <section id="camera_control" aria-label="Camera control">
      <div className="camera-directions">
        {names.slice(0, BEFORE_MIDDLE).map(arrow)}
        <PadButton name="Auto Pan" id="auto_pan" isPressed={isPanning} onPress={autoPanControl}>
          <SyncOutlined />
        </PadButton>
        {names.slice(BEFORE_MIDDLE).map(arrow)}
      </div>
      <div className="camera-zoom">
        <PadButton name="Zoom -" onPress={move("ZoomOut")}>
          <ZoomOutOutlined />
        </PadButton>
        <PadButton name="Zoom +" onPress={move("ZoomIn")}>
          <ZoomInOutlined />
        </PadButton>
      </div>
    </section>
  );
}
