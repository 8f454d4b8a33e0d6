import { Layout } from "antd";
import { kitControl } from "./kitControl";

export const AntFooter = kitControl(Layout.Footer);
