import { Spin } from "antd";
import { AntModal } from "@/kit/controls/AntModal";
import "./BusyCover.css";

/** Lies over the page while a save runs that must not be disturbed. It can't be closed. */
export const BusyCover = ({ visible }: { visible: boolean }) => (
  <AntModal
    visible={visible}
    className="busy-cover"
    width={240}
    centered
    closable={false}
    maskClosable={false}
    keyboard={false}
    footer={null}
    title="Please wait..."
  >
    <Spin size="large" />
  </AntModal>
);
