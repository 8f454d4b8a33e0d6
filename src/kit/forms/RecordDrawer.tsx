import { type ReactNode, useState } from "react";
import { Button } from "antd";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { TakesPlace } from "@/kit/controls/WhileOpen";
import { AnsweredOrRefused } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { Editing, type EditingProps } from "./Editing";
import { FormDrawerFrame, type FrameProps } from "./FormDrawerFrame";

interface Props<Stored extends object, Draft extends object>
  extends
    Omit<FrameProps, "footer" | "children" | "afterVisibleChange">,
    Omit<EditingProps<Stored, Draft>, "stored"> {
  /** Gets the record as it is stored now. Without it the form adds one, and opens at once. */
  ask?(): Promise<Stored | undefined>;
  /** The form itself, a `FormDrawer` of the same title and width. */
  children: EditingProps<Stored, Draft>["children"];
}

/**
 * Opens a form on its record as it is stored at this moment, since the row of the list behind it may be
 * minutes old, and saves only what was changed in it.
 */
export function RecordDrawer<Stored extends object, Draft extends object>({
  ask,
  draftOf,
  together,
  children,
  ...frame
}: Props<Stored, Draft>) {
  const [hasSlidIn, setSlidIn] = useState(false);
  const [opener] = useState(() => document.activeElement);
  const edits = { ask, draftOf, together, children };
  if (!ask) return <Editing {...edits} />;
  const leaveMissing = () => {
    // The list may offer what somebody else has deleted.
    tellLostAnswer();
    frame.onClose();
  };
  const waiting = (body: ReactNode, onClose = frame.onClose) => (
    <FormDrawerFrame
      {...frame}
      onClose={onClose}
      afterVisibleChange={setSlidIn}
      footer={<Button onClick={onClose}>Cancel</Button>}
    >
      {body}
    </FormDrawerFrame>
  );
  return (
    <Asking ask={ask}>
      {(answer) =>
        answer.hasCome && hasSlidIn ? (
          <TakesPlace value={opener}>
            <LazyPart name="The form" waiting={waiting(<SkeletonRows />)} renderNotice={waiting}>
              <Editing {...edits} stored={answer.data} />
            </LazyPart>
          </TakesPlace>
        ) : (
          waiting(
            <AnsweredOrRefused answer={answer}>{() => <SkeletonRows />}</AnsweredOrRefused>,
            answer.hasFailed ? leaveMissing : undefined,
          )
        )
      }
    </Asking>
  );
}
