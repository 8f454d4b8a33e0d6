import { notifyUser } from "@/kit/feedback/notify-user";

export const INVALID_DATA = "Enter Valid Data!";

/**
 * Says that an entry can't be taken, once its field is left. The press that left it does nothing else: a
 * save would go without the entry, and be reported as a success.
 */
export function refuseEntry(message = INVALID_DATA) {
  notifyUser("error", message);
  const stop = (event: Event) => {
    event.preventDefault();
    event.stopPropagation();
  };
  // The second half of a double click is no other press.
  const end = ({ detail }: UIEvent) => {
    if (detail > 1) return;
    window.removeEventListener("click", stop, true);
    window.removeEventListener("mousedown", end, true);
    window.removeEventListener("keydown", end, true);
  };
  window.addEventListener("click", stop, true);
  window.addEventListener("mousedown", end, true);
  window.addEventListener("keydown", end, true);
}
