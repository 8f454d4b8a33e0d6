import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { notifyUser } from "@/kit/feedback/notify-user";

/** For what is fetched when it is first opened: without its code there is a word about it, and nothing opens. */
export async function whenLoaded(load: () => Promise<unknown>, open: () => void) {
  try {
    await load();
  } catch {
    return notifyUser("error", UNABLE_TO_LOAD, "corner");
  }
  open();
}
