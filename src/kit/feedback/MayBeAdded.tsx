import { Link } from "react-router";
import type { Failure } from "@/data/requests/outcome";
import { FailedNotice } from "./FailedNotice";

interface Props {
  /** Of the last attempt. */
  failure?: Failure;
  listPath: string;
}

/** Stands beside the button of a form that fills a page, until the next attempt: who presses again unaware would add twice. */
export const MayBeAdded = ({ failure, listPath }: Props) =>
  failure?.mayBeDone && (
    <FailedNotice isLine failure={failure}>
      <Link className="klvr-button" to={listPath}>
        See the list
      </Link>
    </FailedNotice>
  );
