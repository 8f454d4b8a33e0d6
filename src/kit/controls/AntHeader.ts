import { Layout } from "antd";
import { kitControl } from "./kitControl";

export const AntHeader = kitControl(Layout.Header);
