import { Layout } from "antd";
import { kitControl } from "./kitControl";

export const AntContent = kitControl(Layout.Content);
