import { useRef, useState } from "react";
import { updateService } from "@/data/endpoints/services";
import { outcomeOf } from "@/data/requests/outcome";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Change } from "./changes";

interface Ends {
  /** Also after a refusal: somebody else may have been quicker. */
  reload(): void;
  onDone?(): void;
}

/** Sends one change of a work order at a time, and tells the user how it ended. `running` is the change under way. */
export function useSending(of: { customer_id: number; service_id: number }, { reload, onDone }: Ends) {
  const isSending = useRef(false);
  const [running, setRunning] = useState<Extract<Change, { body: unknown }>["body"]>();
  async function send(change: Change) {
    if (isSending.current) return;
    if ("problem" in change) return void notifyUser("error", change.problem, "toast");
    isSending.current = true;
    setRunning(change.body);
    const outcome = await outcomeOf(updateService(of, change.body));
    isSending.current = false;
    setRunning(undefined);
    reload();
    if (outcome.kind !== "done") return void notifyUser("error", outcome.message, "toast");
    notifyUser("success", change.doneText ?? (outcome.reply.message || "Updated Successfully!"), "toast");
    onDone?.();
  }
  return { running, send };
}
