import type { ReactNode } from "react";
import { AccessDenied, Answered } from "@/kit/feedback/Asked";
import type { Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import type { Sources } from "./load";

/** A form's body once the catalogue is there; its frame stands from the start. */
export const WithSources = ({
  answer,
  children,
}: {
  answer: Answer<Sources>;
  children(sources: Sources): ReactNode;
}) =>
  answer.failure?.kind === "refused" ? (
    <AccessDenied message={answer.failure.message} />
  ) : (
    <Answered answer={answer}>
      {(sources) => (
        <>
          {sources.partnerFailure && (
            <div className="customer-form">
              <FailedNotice
                isLine
                message="Could not fetch partner details !"
                failure={sources.partnerFailure}
                onRetry={answer.retry}
                onReturn={answer.renew}
              />
            </div>
          )}
          {children(sources)}
        </>
      )}
    </Answered>
  );
