import { Component } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import UploadOutlined from "@ant-design/icons/UploadOutlined";
import { validateFileType } from "@/data/checks";
import { AntButton } from "@/kit/controls/AntButton";
import { Upload } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";

/** By type: in Android's container, nothing can be chosen by the ending of its name. */
const kinds = {
  picture: {
    accept: "image/png,image/jpeg",
    isValid: (file: File) => validateFileType(file, ["image"], ["jpeg", "png"]),
  },
  pdf: {
    accept: "application/pdf",
    isValid: (file: File) => validateFileType(file, ["application/pdf"], ["pdf"]),
  },
};

interface Props {
  /** What the label points to. */
  id?: string;
  label: string;
  kind: keyof typeof kinds;
  file?: File;
  /** Address of the one that is stored already. */
  stored?: string;
  onChange(file?: File): void;
}

class FileChoice extends Component<Props, { preview?: string }> {
  override state: { preview?: string } = {};
  private preview?: string;

  override componentDidMount() {
    this.showPreview();
  }

  override componentDidUpdate({ file }: Props) {
    if (file !== this.props.file) this.showPreview();
  }

  override componentWillUnmount() {
    if (this.preview) URL.revokeObjectURL(this.preview);
  }

  private showPreview() {
    const { file, kind } = this.props;
    if (this.preview) URL.revokeObjectURL(this.preview);
    this.preview = file && kind === "picture" ? URL.createObjectURL(file) : undefined;
    this.setState({ preview: this.preview });
  }

  private readonly choose = async (file: File) => {
    if (await kinds[this.props.kind].isValid(file)) this.props.onChange(file);
    return false;
  };

  override render() {
    const { id, label, kind, file, stored, onChange } = this.props;
    const picture = kind === "picture" && (this.state.preview || stored);
    return (
      <div className="customer-file">
        {picture && <img src={picture} alt={label} />}
        <Upload id={id} accept={kinds[kind].accept} fileList={[]} beforeUpload={this.choose}>
          <AntButton icon={<UploadOutlined aria-hidden />}>
            {file || stored ? "Replace" : "Select File"}
          </AntButton>
        </Upload>
        <small>{file?.name ?? (kind === "pdf" ? "PDF" : "PNG or JPEG")}</small>
        {file && (
          <button
            type="button"
            className="klvr-icon-button klvr-icon-button-quiet"
            aria-label={`Remove ${file.name}`}
            onClick={() => onChange()}
          >
            <DeleteOutlined />
          </button>
        )}
      </div>
    );
  }
}

/** Where a file is chosen that goes up with the save. */
export const FileField = (props: Props) => (
  <Field label={props.label}>
    <FileChoice {...props} />
  </Field>
);
