import type { DevicePageProps } from "@/devices";
import { AccessDenied, Asked } from "@/kit/feedback/Asked";
import { Loading } from "@/kit/feedback/Loading";
import { mayListThings } from "../list/list-view";
import { openEditor } from "./opening";
import { routeIdsOf } from "./parties";
import { ThingEditor } from "./ThingEditor";

function EditorPage(page: DevicePageProps) {
  const { customer_id, thing_id } = routeIdsOf(page);
  // Customer management offers a new customer's first thing, also to those without the list.
  const isOffered = mayListThings(page) || (!thing_id && Boolean(page.match.params["customer_id"]));
  if (!isOffered || !page.getViewAccess([thing_id ? "ThingManagement:Edit" : "ThingManagement:Add"])) {
    return <AccessDenied />;
  }
  return (
    <Asked key={`${customer_id} ${thing_id}`} ask={() => openEditor(page)} waiting={<Loading />}>
      {(opening) => <ThingEditor page={page} opening={opening} />}
    </Asked>
  );
}

/** One page: without a thing in its address it adds one. */
export { EditorPage as ThingAdd, EditorPage as ThingConfigure };
