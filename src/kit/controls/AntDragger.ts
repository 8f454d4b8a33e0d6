import { Upload, type UploadProps } from "antd";
import { classes } from "./classes";
import { kitControl } from "./kit-control";

export const AntDragger = kitControl(Upload.Dragger, ({ className, ...rest }: UploadProps) => ({
  ...rest,
  className: classes("dragger-upload", className),
}));
