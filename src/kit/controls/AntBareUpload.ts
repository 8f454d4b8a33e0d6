import { Upload } from "antd";
import { kitControl } from "./kitControl";

export const AntBareUpload = kitControl(Upload);
