import { useState } from "react";
import type { DevicePageProps } from "@/devices";
import { AccessDenied, Asked } from "@/kit/feedback/Asked";
import { Loading } from "@/kit/feedback/Loading";
import { mayListThings } from "../list/list-view";
import type { ConfigMode } from "./draft/draft";
import { openEditor } from "./opening";
import { routeIdsOf } from "./parties";
import { ThingEditor } from "./ThingEditor";

/** A thing is shown first, and may have changed by the time "Edit" is pressed: each edit loads it anew, in the same view. */
function LoadedEditor({ page }: { page: DevicePageProps }) {
  const [edit, setEdit] = useState<{ count: number; mode?: ConfigMode }>({ count: 0 });
  const onEdit = (mode: ConfigMode) => setEdit({ count: edit.count + 1, mode });
  return (
    <Asked question={edit} ask={() => openEditor(page)} waiting={<Loading />}>
      {(opening) => <ThingEditor {...{ page, opening, onEdit }} editing={edit.mode} />}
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
