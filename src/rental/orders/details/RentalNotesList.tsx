import { useState } from "react";
import ProfileOutlined from "@ant-design/icons/ProfileOutlined";
import { getRentalOrderNotes } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { OrderNote } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTimeline } from "@/kit/controls/AntTimeline";
import { DialogFrame } from "@/kit/dialogs/DialogFrame";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { AnsweredOrRefused } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { ById } from "../people";
import { orderIdsOf, type Vendor } from "../rules";
import { noteLine } from "./note-line";
import "./notes.css";

interface Props {
  vendor: Vendor;
  order_id: number;
  allUsersList: ById;
  /** Only the latest note, until the others are asked for. */
  viewMore?: boolean;
  /** Whenever they have been asked for, the latest first. */
  onNotes?(notes: OrderNote[]): void;
  /** With it the notes stand in a dialog. */
  onClose?(): void;
}

const fetchNotes = async ({ vendor, order_id }: Props) =>
  listOf((await replyOf(getRentalOrderNotes({ ...orderIdsOf(vendor), order_id }))).notes);

function Notes({ notes, allUsersList, viewMore }: Props & { notes: OrderNote[] }) {
  const [showSingle, setShowSingle] = useState(viewMore);
  if (notes.length === 0) return !viewMore && <p className="rental-notes-none">No notes added yet!</p>;
  const items = (showSingle ? notes.slice(0, 1) : notes).map((note) => ({
    content: (
      <>
        <p>{note.note}</p>
        <small>{noteLine(note, allUsersList)}</small>
      </>
    ),
  }));
  return (
    <div className="rental-notes">
      <AntTimeline items={items} />
      {viewMore && notes.length > 1 && (
        <AntButton type="link" onClick={() => setShowSingle(!showSingle)}>
          View {showSingle ? "more" : "less"}
        </AntButton>
      )}
    </div>
  );
}

/** What the vendor's people wrote on an order. */
export function RentalNotesList(props: Props) {
  const { order_id, viewMore, onClose } = props;
  const size = viewMore ? 1 : 2;
  const body = (
    <Asking question={order_id} ask={() => fetchNotes(props)} onAnswer={props.onNotes}>
      {(answer) => (
        <>
          <AfterLostAnswer load={answer.retry} />
          <AnsweredOrRefused answer={answer} waiting={<SkeletonRows count={size} rows={size} />}>
            {(notes) => <Notes {...props} notes={notes} />}
          </AnsweredOrRefused>
        </>
      )}
    </Asking>
  );
  if (!onClose) return body;
  return (
    <DialogFrame icon={<ProfileOutlined />} title="Notes" onClose={onClose}>
      {body}
    </DialogFrame>
  );
}
