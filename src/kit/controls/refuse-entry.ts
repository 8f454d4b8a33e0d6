import { notifyUser } from "@/kit/feedback/notify-user";

export const INVALID_DATA = "Enter Valid Data!";

/** What it takes to notice that an entry was refused. */
const NOTICED_MS = 2000;

/** Whoever goes on with these by keyboard may be on the way to "Save". */
const keysGoingOn = ["Tab", "Shift", "Enter", " "];

/**
 * Says that an entry can't be taken, once its field is left. The press that left it does nothing else, nor do
 * the keys that follow at once: a save would go without the entry, and be reported as a success.
 */
export function refuseEntry(message = INVALID_DATA) {
  notifyUser("error", message);
  const refusedAt = Date.now();
  const stop = (event: Event) => {
    event.preventDefault();
    event.stopPropagation();
  };
  const end = (event: UIEvent) => {
    // The second half of a double click is no other press.
    if (event.detail > 1) return;
    const isGoingOn = event instanceof KeyboardEvent && keysGoingOn.includes(event.key);
    if (isGoingOn && Date.now() - refusedAt < NOTICED_MS) {
      // Some fields send their form themselves. A list only opens, and a longer text gets a line.
      const isInField = event.target instanceof Element && event.target.matches("input:not([role=combobox])");
      if (event.key === "Enter" && isInField) stop(event);
      return;
    }
    window.removeEventListener("click", stop, true);
    window.removeEventListener("mousedown", end, true);
    window.removeEventListener("keydown", end, true);
  };
  window.addEventListener("click", stop, true);
  window.addEventListener("mousedown", end, true);
  window.addEventListener("keydown", end, true);
}
