import { Spin } from "antd";
import { AntModal } from "@/kit/controls/AntModal";
import "./BusyCover.css";

interface Props {
  visible: boolean;
  text?: string;
}

/** Lies over the page while a save runs that must not be disturbed. It can't be closed. */
export const BusyCover = ({ visible, text = "Please wait..." }: Props) => (
  <AntModal
    visible={visible}
    className="busy-cover"
    width={240}
    centered
    closable={false}
    maskClosable={false}
    keyboard={false}
    footer={null}
    title={text}
  >
    <Spin size="large" />
  </AntModal>
);
