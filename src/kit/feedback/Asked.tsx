import type { ReactNode } from "react";
import { AntAlert } from "../controls/AntAlert";
import { type Answer, Asking, type Question } from "./Asking";
import { FailedNotice } from "./FailedNotice";
import { SkeletonRows } from "./SkeletonRows";

interface Drawing<Data> {
  /** Stands there until the answer comes. */
  waiting?: ReactNode;
  children(data: Data): ReactNode;
}

/** With the platform's words, or without any where the page itself finds that the right is missing. */
export const AccessDenied = ({ message = "You are not authorised to view this page!" }) => (
  <AntAlert type="error" showIcon title="Access Denied" description={message} />
);

/** An answer on the screen. Figures that could not be renewed stay, below a line that says so. */
export function Answered<Data>({ answer, waiting, children }: Drawing<Data> & { answer: Answer<Data> }) {
  const { hasCome, data, failure, retry } = answer;
  if (!hasCome) {
    return failure ? <FailedNotice failure={failure} onRetry={retry} /> : (waiting ?? <SkeletonRows />);
  }
  return (
    <>
      {failure && (
        <FailedNotice
          isLine
          message="These figures could not be refreshed."
          failure={failure}
          onRetry={retry}
        />
      )}
      {children(data as Data)}
    </>
  );
}

/** The same, where the platform may also refuse to answer this user. */
export const AnsweredOrRefused = <Data,>(drawing: Drawing<Data> & { answer: Answer<Data> }) => {
  const { hasFailed, failure } = drawing.answer;
  return hasFailed && failure?.kind === "refused" ? (
    <AccessDenied message={failure.message} />
  ) : (
    <Answered {...drawing} />
  );
};

/** A part of a page that shows the answer to its newest question, or why there is none. */
export const Asked = <Data,>({ waiting, children, ...question }: Question<Data> & Drawing<Data>) => (
  <Asking {...question}>
    {(answer) => (
      <AnsweredOrRefused answer={answer} waiting={waiting}>
        {children}
      </AnsweredOrRefused>
    )}
  </Asking>
);
