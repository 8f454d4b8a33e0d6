import { type ReactNode, useState } from "react";
import { Button } from "antd";
import { TakesPlace } from "@/kit/controls/WhileOpen";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { AnsweredOrRefused } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { FormDrawerFrame, type FrameProps } from "./FormDrawerFrame";

interface Props<Stored> extends Omit<FrameProps, "footer" | "children" | "afterVisibleChange"> {
  /** Gets the record as it is stored now. Without it the form adds one, and opens at once. */
  ask?(): Promise<Stored>;
  /** The form itself, a `FormDrawer` of the same title and width. */
  children(stored: Stored | undefined): ReactNode;
}

/**
 * Opens a form on its record as it is stored at this moment. The row of the list behind it may be
 * minutes old, and a save would bring back all that has been changed since.
 */
export function RecordDrawer<Stored>({ ask, children, ...frame }: Props<Stored>) {
  const [hasSlidIn, setSlidIn] = useState(false);
  const [opener] = useState(() => document.activeElement);
  if (!ask) return children(undefined);
  const waiting = (body: ReactNode) => (
    <FormDrawerFrame
      {...frame}
      afterVisibleChange={setSlidIn}
      footer={<Button onClick={frame.onClose}>Cancel</Button>}
    >
      {body}
    </FormDrawerFrame>
  );
  return (
    <Asking ask={ask}>
      {(answer) =>
        answer.hasCome && hasSlidIn ? (
          <TakesPlace value={opener}>
            {/* The entries stay, over what is stored by now. */}
            <AfterLostAnswer load={answer.retry} />
            <LazyPart name="The form" waiting={waiting(<SkeletonRows />)} renderNotice={waiting}>
              {children(answer.data)}
            </LazyPart>
          </TakesPlace>
        ) : (
          waiting(<AnsweredOrRefused answer={answer}>{() => <SkeletonRows />}</AnsweredOrRefused>)
        )
      }
    </Asking>
  );
}
