import { Layout } from "antd";
import { kitControl } from "@/kit/controls/kit-control";

export const AntHeader = kitControl(Layout.Header);
