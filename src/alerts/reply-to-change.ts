import type { Unread } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";

/** The reply to a change of rules or channels. It rejects unless that was done. */
export const replyToChange = <Answer extends object>(request: Promise<Answer | Unread<Answer>>) =>
  replyOf(request, "Something went wrong!");
