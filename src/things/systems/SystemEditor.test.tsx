import { fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test } from "vitest";
import { catalogueOf } from "../shared/catalogue";
import { SystemSource } from "./SystemSource";
import { setupOfEntries } from "./system-entries";
import { SystemEditor } from "./SystemEditor";

test.each([
  [{ template_id: 12 }, ["Aerlin"]],
  [{ template_id: "custom", protocol: 1 }, ["Custom", "Aerlin"]],
])("without parameters, a system stored as %j is offered %j", (system_details, offered) => {
  render(
    <SystemEditor
      edit_mode
      withoutParameters
      templateFills="forms"
      setup={setupOfEntries([{ source_id: 5, parameters: [], system_details }])}
      catalogue={catalogueOf({})}
      category={18}
      templates={[{ id: 12, name: "Aerlin" }]}
      protocols={[]}
      source={new SystemSource({ client_id: 1, application_id: 16 }, 18)}
      onChange={noop}
    />,
  );
  fireEvent.mouseDown(screen.getByLabelText("Template"));
  const options = document.querySelectorAll(".ant-select-item-option");
  expect([...options].map(({ textContent }) => textContent)).toEqual(offered);
});
