import { render, screen, waitFor } from "@testing-library/react";
import { useState } from "react";
import { afterEach, expect, test, vi } from "vitest";
import type { ParameterDetail } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, press } from "@/kit/fake-user";
import { SystemSource } from "../../systems/SystemSource";
import { draftOf, type ThingDraft } from "../draft/draft";
import { recordOf } from "../draft/record";
import { noChoices } from "../load";
import { DeviceSystems } from "./DeviceSystems";

afterEach(() => vi.unstubAllGlobals());

test("a fuel sensor's template that is chosen in the detailed configuration says what kind of sensor the thing has", async () => {
  const template_details = {
    is_fuel_sensor: true,
    fuel_sensor_type: "pressure",
    param_values: { general: { fuel: { address: 9 } } },
  };
  const details = "clients/5/applications/16/thing-categories/18/system-templates/103/details";
  vi.stubGlobal("fetch", fakeAnswers({ [details]: { template_details } }).fetch);
  const parameter_details = [{ key: "fuel", name: "Fuel" }] as ParameterDetail[];
  const choices = { ...noChoices, systemTemplates: [{ id: 103, name: "Capvel" }] };
  const source = new SystemSource({ client_id: 5, application_id: 16 }, 18);
  let draft: ThingDraft = { ...draftOf(undefined, { id: 18, name: "DG Set", parameter_details }), device: 8 };
  function Page() {
    const [setup, change] = useState(draft);
    draft = setup;
    const { device, catalogue } = setup;
    return (
      <DeviceSystems {...{ device, choices, setup, catalogue, source, change }} category={18} edit_mode />
    );
  }
  render(<Page />);
  await press("Detailed Device Configuration");
  await choose("Template", "Capvel");
  await waitFor(() => screen.getByText("system-1 (Capvel)"));
  expect(recordOf(draft)).toMatchObject({
    thing_details: { fuel_sensor_type: "pressure" },
    configurations: [
      {
        source_id: 8,
        system_details: { template_id: "103" },
        parameters: [{ destination_key: "fuel", address: 9, is_active: 1 }],
      },
    ],
  });
});
