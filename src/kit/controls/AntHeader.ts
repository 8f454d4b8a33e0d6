import { Layout } from "antd";
import { kitControl } from "./kit-control";

export const AntHeader = kitControl(Layout.Header);
