import { Layout } from "antd";
import { kitControl } from "./kitControl";

export const AntLayout = kitControl(Layout);
