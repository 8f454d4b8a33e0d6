import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { openNotification } from "@/kit/feedback/open-notification";

/** For what is fetched when it is first opened: without its code there is a word about it, and nothing opens. */
export async function whenLoaded(load: () => Promise<unknown>, open: () => void) {
  try {
    await load();
  } catch {
    return openNotification("error", UNABLE_TO_LOAD);
  }
  open();
}
