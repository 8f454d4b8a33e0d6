import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import LayoutOutlined from "@ant-design/icons/LayoutOutlined";

/** The views of one thing that cards and panels lead to. */
export const thingViews = [
  { view: "detailed-view", name: "Detailed View", Icon: LayoutOutlined },
  { view: "real-time", name: "Analog View", Icon: ClockCircleOutlined },
] as const;
