// Runs in the browser that alerts.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { AlertThingList } from "@/alerts/channels/AlertThingList";
import "@/alerts/channels/channels.css";
import type { Thing } from "@/data/records";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";

for (const [id, length] of Object.entries({ many: 2000, few: 20 })) {
  const things = Array.from({ length }, (_, place): Thing => ({
    id: place + 1,
    name: `Generator ${place}`,
    category: 18,
  }));
  const place = document.body.appendChild(document.createElement("div"));
  place.id = id;
  createRoot(place).render(
    <ThemeProvider>
      <AlertThingList things={things} categories={[]} onChoose={() => {}} />
    </ThemeProvider>,
  );
}

Object.assign(globalThis, {
  /** Types a digit or takes it back, and waits until the list has its new layout. */
  type(id: string) {
    const box = document.querySelector<HTMLInputElement>(`#${id} input`)!;
    // The text flips between the two, so each call changes it. Every name contains "tor ", while
    // "tor 1" fits only numbers that begin with 1: 11 of the 20 names and 1,111 of the 2,000.
    const text = box.value === "tor 1" ? "tor " : "tor 1";
    flushSync(() => {
      // React keeps its own value property on the element to notice changes. Setting through the
      // prototype goes past it; otherwise React would take the event for one without a change and
      // drop it.
      Reflect.set(HTMLInputElement.prototype, "value", text, box);
      box.dispatchEvent(new Event("input", { bubbles: true }));
    });
    return document.body.offsetHeight;
  },
});
