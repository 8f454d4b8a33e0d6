import { Upload } from "antd";
import { kitControl } from "./kit-control";

export const AntBareUpload = kitControl(Upload);
