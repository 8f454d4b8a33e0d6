import { Button, Upload, type UploadProps } from "antd";
import UploadOutlined from "@ant-design/icons/UploadOutlined";
import { classes } from "./classes";
import { kitControl } from "./kit-control";

interface Given extends UploadProps {
  uploadText?: string;
}

/** An upload behind a button. The plain `Upload` takes any content instead. */
export const AntUpload = kitControl(Upload, ({ className, uploadText, ...rest }: Given) => ({
  ...rest,
  className: classes("custom-upload", className),
  children: <Button icon={<UploadOutlined />}>{uploadText}</Button>,
}));
