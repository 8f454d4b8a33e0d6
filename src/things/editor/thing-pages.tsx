import { useState } from "react";
import { RENEWAL } from "@/data/time";
import type { DevicePageProps } from "@/devices";
import { AccessDenied, Asked } from "@/kit/feedback/Asked";
import { Loading } from "@/kit/feedback/Loading";
import { mayListThings } from "../list/list-view";
import { openEditor } from "./opening";
import { routeIdsOf } from "./parties";
import { ThingEditor } from "./ThingEditor";

/** A thing is shown first, and may have changed by the time "Edit" is pressed: each edit loads it anew. */
function LoadedEditor({ page }: { page: DevicePageProps }) {
  const [edits, setEdits] = useState(0);
  const onEdit = () => setEdits(edits + 1);
  const every = routeIdsOf(page).thing_id ? RENEWAL : undefined;
  return (
    <Asked question={edits} every={every} ask={() => openEditor(page)} waiting={<Loading />}>
      {(opening) => <ThingEditor {...{ page, opening, onEdit }} isEditing={edits > 0} />}
    </Asked>
  );
}

function EditorPage(page: DevicePageProps) {
  const { customer_id, thing_id } = routeIdsOf(page);
  // Customer management offers a new customer's first thing, also to those without the list.
  const isOffered = mayListThings(page) || (!thing_id && Boolean(page.match.params["customer_id"]));
  if (!isOffered || !page.getViewAccess([thing_id ? "ThingManagement:Edit" : "ThingManagement:Add"])) {
    return <AccessDenied />;
  }
  return <LoadedEditor key={`${customer_id} ${thing_id}`} page={page} />;
}

/** One page: without a thing in its address it adds one. */
export { EditorPage as ThingAdd, EditorPage as ThingConfigure };
