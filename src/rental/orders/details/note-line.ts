import { compact } from "es-toolkit";
import type { OrderNote } from "@/data/records";
import { formatTime } from "@/data/time";
import type { ById } from "../people";

/** Who wrote a note or a feedback, and when, as far as that is known. */
export const noteLine = ({ added_by = 0, added_at }: Omit<OrderNote, "note">, allUsersList: ById) =>
  compact([allUsersList[added_by], added_at && formatTime(added_at, "DD MMM hh:mm A")]).join(", ");
