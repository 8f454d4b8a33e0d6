import { Component } from "react";
import {
  identityDocuments,
  type IdentityPictures,
  pictureEndingOf,
  type SideName,
  type UploadedSides,
  uploadSide,
} from "@/data/identity-documents";
import { RequestSlots } from "@/data/requests/slots";
import { AntButton } from "@/kit/controls/AntButton";
import { Upload } from "@/kit/controls/plain";
import { AntProgress } from "@/kit/controls/AntProgress";
import { classes } from "@/kit/controls/classes";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { DocumentSides } from "./DocumentSides";

interface Props extends IdentityPictures {
  /** Part of the key under which a picture is stored. */
  client_id: number | string;
  /** A side is stored: the host keeps or saves its address, and hands it back in as a picture. */
  updateProfile?(uploaded: UploadedSides): void | Promise<unknown>;
  /** The host saves each side by itself: that goes on, and is told, also when the page is left meanwhile. */
  savesAlone?: boolean;
  /** For a host that must not be left or saved in the middle of an upload. */
  onBusy?(isBusy: boolean): void;
  /** Only to look at. */
  hideSelect?: boolean;
  customClassName?: string;
}

interface State {
  upload?: { side: SideName; preview: string };
  progress: number;
}

/** The storage tells nothing until it has the file, so the bar moves by the clock and never gets there. */
const PROGRESS = { every: 600, step: 14, most: 98 };

/** Both sides of both documents. A chosen picture is uploaded at once, one at a time. */
export class IdentityDocumentUpload extends Component<Props, State> {
  override state: State = { progress: 0 };
  private readonly requests = new RequestSlots();
  private timer?: ReturnType<typeof setInterval>;
  private patience?: ReturnType<typeof setTimeout>;

  override componentWillUnmount() {
    this.requests.close();
    this.release();
  }

  private release() {
    clearInterval(this.timer);
    clearTimeout(this.patience);
    if (!this.state.upload) return;
    URL.revokeObjectURL(this.state.upload.preview);
    this.props.onBusy?.(false);
  }

  private readonly advance = () =>
    this.setState(({ progress }) => ({ progress: Math.min(progress + PROGRESS.step, PROGRESS.most) }));

  private async upload(side: SideName, file: File) {
    const isCurrent = this.requests.claim("upload");
    const ending = await pictureEndingOf(file).catch(() => undefined);
    if (!isCurrent()) return;
    if (!ending) return AntMessage("error", "You can only upload .png, .jpg or .jpeg files!");
    this.setState({ upload: { side, preview: URL.createObjectURL(file) }, progress: 0 });
    this.timer = setInterval(this.advance, PROGRESS.every);
    this.props.onBusy?.(true);
    // It may hang, and needs nobody to stay.
    if (this.props.savesAlone) this.patience = setTimeout(() => this.props.onBusy?.(false), PATIENCE);
    const stored = await uploadSide(this.props.client_id, side, file, ending);
    // The host may show somebody else by now: a late picture is nobody's.
    if (!isCurrent() && !this.props.savesAlone) return;
    if (stored.kind === "done") await this.props.updateProfile?.({ [side]: stored.reply });
    else AntMessage("error", stored.message);
    if (!isCurrent()) return;
    this.release();
    this.setState({ upload: undefined, progress: 0 });
  }

  private renderSelect(side: SideName, name: string, isStored: boolean) {
    const { upload, progress } = this.state;
    const isOwn = upload?.side === side;
    const label = isOwn ? "Wait..." : isStored ? "Replace" : "Select File";
    return (
      <>
        {isOwn && <AntProgress percent={progress} showInfo={false} size="small" aria-label="Upload" />}
        <Upload
          accept="image/png,image/jpeg"
          showUploadList={false}
          fileList={[]}
          disabled={Boolean(upload)}
          beforeUpload={(file) => {
            void this.upload(side, file);
            return false;
          }}
        >
          <AntButton block disabled={Boolean(upload)} aria-label={`${label}: ${name}`}>
            {label}
          </AntButton>
        </Upload>
      </>
    );
  }

  override render() {
    const { hideSelect, customClassName } = this.props;
    const { upload } = this.state;
    return (
      <div id="doc_upload_form" className={classes("identity-documents", customClassName)}>
        {identityDocuments.map((document) => {
          const stored = this.props[document.key];
          const shown = (side: "front" | "back") =>
            upload?.side === document[side] ? upload.preview : stored?.[side];
          return (
            <DocumentSides
              key={document.key}
              title={document.title}
              pictures={{ front: shown("front"), back: shown("back") }}
              below={(side) =>
                !hideSelect &&
                this.renderSelect(document[side], `${document.title}, ${side}`, Boolean(stored?.[side]))
              }
            />
          );
        })}
      </div>
    );
  }
}
