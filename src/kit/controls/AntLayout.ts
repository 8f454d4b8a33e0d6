import { Layout } from "antd";
import { kitControl } from "./kit-control";

export const AntLayout = kitControl(Layout);
