import { Component, useRef, useState } from "react";
import { done } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import { DialogFrame } from "@/kit/dialogs/DialogFrame";
import { DownloadModal } from "@/kit/dialogs/DownloadModal";
import { AntInfoModal } from "@/kit/feedback/AntInfoModal";
import { AntNotification } from "@/kit/feedback/AntNotification";
import { askFirst } from "@/kit/feedback/ask-first";
import { Awaited } from "@/kit/feedback/Awaited";
import { Loading } from "@/kit/feedback/Loading";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { Piece, Pieces } from "../Piece";

class Failing extends Component {
  override render(): never {
    throw new Error("A part of the demonstration that always fails");
  }
}

export default function Feedback() {
  const [open, setOpen] = useState("");
  const [failing, setFailing] = useState(false);
  const download = useRef<DownloadModal>(null);
  const close = () => setOpen("");
  return (
    <Pieces>
      <Piece name="AntNotification, askFirst, AntInfoModal">
        <div style={{ display: "flex", flexWrap: "wrap", gap: 8 }}>
          {(["success", "error", "warning"] as const).map((type) => (
            <AntButton
              key={type}
              onClick={() => AntNotification({ type, message: `A ${type}`, className: `alert-${type}` })}
            >
              {type}
            </AntButton>
          ))}
          <AntButton
            onClick={() =>
              askFirst({
                title: "Delete this role?",
                about: "Site manager",
                content: "3 users have it.",
                isDangerous: true,
                onOk: () => {},
              })
            }
          >
            Confirm
          </AntButton>
          <AntButton onClick={() => AntInfoModal({ type: "info", content: "The device restarts." })}>
            Info
          </AntButton>
        </div>
      </Piece>
      <Piece name="ActionDialog, DialogFrame, DownloadModal">
        <div style={{ display: "flex", flexWrap: "wrap", gap: 8 }}>
          <AntButton onClick={() => setOpen("action")}>Action</AntButton>
          <AntButton onClick={() => setOpen("frame")}>Frame</AntButton>
          <AntButton onClick={() => download.current?.showModal()}>Download</AntButton>
        </div>
        {open === "action" && (
          <ActionDialog
            title="Start the generator"
            about="Genset 125 kVA"
            submit={async () => done({})}
            doneText="Started"
            onClose={close}
          >
            It runs for an hour.
          </ActionDialog>
        )}
        {open === "frame" && (
          <DialogFrame title="Visible columns" onClose={close}>
            Name, Status, Run hours
          </DialogFrame>
        )}
        <DownloadModal ref={download} report_name="Trip" />
      </Piece>
      <Piece name="PartGuard">
        <PartGuard name="The chart">
          {failing ? <Failing /> : <AntButton onClick={() => setFailing(true)}>Fail</AntButton>}
        </PartGuard>
      </Piece>
      <Piece name="SkeletonRows">
        <SkeletonRows rows={2} />
      </Piece>
      <Piece name="Awaited">
        Runhour <Awaited digits={6} /> Hrs
      </Piece>
      <Piece name="Loading" wide>
        {/* It stands in the middle of a window. */}
        <div style={{ height: "calc(60vh + 120px)" }}>
          <Loading />
        </div>
      </Piece>
    </Pieces>
  );
}
