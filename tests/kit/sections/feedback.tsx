import { Component, useRef, useState } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { CommonModal } from "@/kit/dialogs/CommonModal";
import { DownloadModal } from "@/kit/dialogs/DownloadModal";
import { AntConfirmModal } from "@/kit/feedback/AntConfirmModal";
import { AntInfoModal } from "@/kit/feedback/AntInfoModal";
import { AntNotification } from "@/kit/feedback/AntNotification";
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
  const [busy, setBusy] = useState(false);
  const [failing, setFailing] = useState(false);
  const download = useRef<DownloadModal>(null);
  const close = () => setOpen("");
  return (
    <Pieces>
      <Piece name="AntNotification, AntConfirmModal, AntInfoModal">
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
              AntConfirmModal({ title: "Delete this role?", content: "3 users have it.", okType: "danger" })
            }
          >
            Confirm
          </AntButton>
          <AntButton onClick={() => AntInfoModal({ type: "info", content: "The device restarts." })}>
            Info
          </AntButton>
        </div>
      </Piece>
      <Piece name="AntPasswordModal, CommonModal, DownloadModal">
        <div style={{ display: "flex", flexWrap: "wrap", gap: 8 }}>
          <AntButton onClick={() => setOpen("password")}>Password</AntButton>
          <AntButton onClick={() => setOpen("common")}>Common</AntButton>
          <AntButton onClick={() => download.current?.showModal()}>Download</AntButton>
        </div>
        <AntPasswordModal
          isVisible={open === "password"}
          title="Start the generator"
          subTitle="Enter your password to start Genset 125 kVA"
          placeholder="Password"
          passwordReset
          okTitle="Start"
          closeLoading={busy}
          onOk={() => setBusy(true)}
          onCancel={() => {
            setBusy(false);
            close();
          }}
        />
        <CommonModal
          isVisible={open === "common"}
          modalTitle="Visible columns"
          customBody="Name, Status, Run hours"
          onOk={close}
          onCancel={close}
        />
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
      <Piece name="Loading" wide>
        <Loading />
      </Piece>
    </Pieces>
  );
}
