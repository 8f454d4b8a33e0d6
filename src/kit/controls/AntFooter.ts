import { Layout } from "antd";
import { kitControl } from "./kit-control";

export const AntFooter = kitControl(Layout.Footer);
