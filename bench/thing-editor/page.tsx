// Runs in the browser that thing-editor.bench.ts opens.
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { draftOf } from "@/things/editor/draft/draft";
import { ChoicesSource, noChoices } from "@/things/editor/load";
import { TemplateDetails } from "@/things/editor/opening";
import { ThingEditor } from "@/things/editor/ThingEditor";

const KEYSTROKES = 10;
const page = {
  client_id: 1,
  application_id: 16,
  match: { params: {} },
  location: { search: "" },
} as PageProps;

/** Opens a thing with all its parameters in sight, and gives the typing into its name. */
function editorWith(count: number) {
  const parameters = Array.from({ length: count }, (_, index) => ({
    key: `p${index}`,
    destination_key: `p${index}`,
  }));
  const category = { id: 18, name: "Generator", parameter_details: parameters };
  const thing = {
    id: 1,
    customer_id: 1,
    name: "Set",
    category: 18,
    is_iot_enabled: 1,
    configurations: [{ source_id: 1, parameters }],
  };
  const basics = { customers: [], partners: [], categories: [category], offered: [18], thing };
  const opening = {
    basics,
    choices: noChoices,
    source: new ChoicesSource(),
    draft: draftOf(thing, category),
    templates: new TemplateDetails(),
  };
  const place = document.body.appendChild(document.createElement("div"));
  flushSync(() =>
    createRoot(place).render(
      <ThemeProvider>
        <ThingEditor page={page} opening={opening} editing="advanced" onEdit={noop} />
      </ThemeProvider>,
    ),
  );
  for (const text of ["View More", "Detailed Device"]) {
    flushSync(() =>
      [...place.querySelectorAll("button")].find((one) => one.textContent.startsWith(text))?.click(),
    );
  }
  if (place.querySelectorAll(".thing-parameters li").length !== count)
    throw new Error("Parameters are hidden.");
  const name = place.querySelector<HTMLInputElement>("[placeholder='Type Thing Name']")!;
  return () => {
    for (let stroke = 0; stroke < KEYSTROKES; stroke++) {
      Reflect.set(HTMLInputElement.prototype, "value", `Set ${stroke}`, name);
      flushSync(() => name.dispatchEvent(new Event("input", { bubbles: true })));
    }
  };
}

Object.assign(globalThis, { typed: { many: editorWith(100), few: editorWith(5) } });
