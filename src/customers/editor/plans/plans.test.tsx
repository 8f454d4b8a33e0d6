import { useState } from "react";
import { fireEvent, render, screen, within } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import type { CustomerApplication } from "@/data/records";
import { choose, entriesIn, press, textsOf } from "@/kit/fake-user";
import { assignmentsOf, storedApplicationsOf } from "../applications";
import { sampleOffer } from "../sample-offer";
import { ApplicationPlanSelector } from "./ApplicationPlanSelector";

vi.mock("@/data/endpoints/things");

function show(entry: Partial<CustomerApplication>) {
  const application_details = [{ application_id: 16, ...entry }];
  render(
    <ApplicationPlanSelector
      offer={sampleOffer({ stored: application_details })}
      applications={storedApplicationsOf({ status: "success", application_details })}
      has_fuel_delivery={false}
      onFuelDelivery={noop}
      onChange={noop}
    />,
  );
}

test.each([null, undefined])("a customer whose features are stored as %s can get them all", (none) => {
  show({ plan_id: 17, features_list: none as undefined });
  const feature = screen.getByRole("treeitem", { name: /Dashboard/ });
  expect(feature.className).not.toMatch(/disabled/);
});

test("an application without plans says so in their place", () => {
  show({ application_id: 4 });
  expect(textsOf(".plan-note")).toEqual(["This application has no plans to choose from."]);
});

/** A customer's applications as the owner edits them. Gives what would be sent. */
function edit(types: number[], application_details: CustomerApplication[], inUse?: number[]) {
  vi.mocked(getApplicationThingCategories).mockResolvedValue({
    status: "success",
    applications: [{ id: 16, categories: [18, 71] }],
    things_categories: [
      { id: 18, name: "DG Set", is_available_for_rent: true },
      { id: 71, name: "Tank" },
    ],
  } as never);
  const offer = sampleOffer({ types, stored: application_details });
  let sent: unknown;
  function Form() {
    const [applications, change] = useState(storedApplicationsOf({ status: "success", application_details }));
    sent = assignmentsOf(applications, offer);
    return (
      <ApplicationPlanSelector
        {...{ offer, applications, inUse }}
        has_fuel_delivery={false}
        onFuelDelivery={noop}
        onChange={change}
      />
    );
  }
  render(<Form />);
  return () => sent;
}

const sold = () => textsOf(".plan-card[aria-pressed=true] strong");
const features = () => textsOf(".plan-features [role=treeitem]");

test("what the owner lets a partner sell and use is sent as it was ticked, with all that stood there", async () => {
  const sent = edit(
    // It also rents machines out.
    [2, 4],
    [
      {
        application_id: 17,
        template_id: 1,
        features_list: ["FirmwareManagement:FirmwareManagement"],
        alert_delivery_media: ["email"],
        applications: { 16: { plan_ids: [1], template_ids: [19] }, 99: { plan_ids: [7], template_ids: [9] } },
      },
    ],
  );
  // A plan that is made to measure isn't for sale.
  expect(textsOf(".plan-card strong")).toEqual(["Basic", "Advance"]);
  expect(sold()).toEqual(["Basic"]);
  expect(features()).toEqual(["Dashboard", "Rental", "Firmware"]);
  fireEvent.click(within(screen.getByRole("tree")).getByText("Dashboard"));
  const isTicked = (name: string) => screen.getByLabelText<HTMLInputElement>(name).checked;
  expect(isTicked("SMS")).toBe(false);
  await press("SMS");
  expect([isTicked("SMS"), isTicked("Whatsapp")]).toEqual([true, false]);
  await press("Advance");
  expect(sold()).toEqual(["Basic", "Advance"]);
  await choose("Select Asset Types", "Tank");
  expect(entriesIn("body")).toContain("Select Asset Types: Tank");
  // Nobody sells the partners' own application.
  fireEvent.mouseDown(screen.getByLabelText(/^Select applications for partners/));
  expect(textsOf(".ant-select-tree-title")).toEqual(["All", "Generators", "Pollution", "Energy"]);
  expect(sent()).toEqual([
    {
      application_id: 17,
      plan_id: 0,
      template_id: 1,
      max_users: null,
      feature_list: ["FirmwareManagement:FirmwareManagement", "Dashboard:Dashboard"],
      alert_delivery_media: ["email", "sms"],
      applications: {
        16: { plan_ids: [1, 2], template_ids: [19], thing_category_ids: [71] },
        99: { plan_ids: [7], template_ids: [9] },
      },
    },
  ]);
});

test("a partner who only rents machines out has one plan for them, which stays, and rents out what can be", async () => {
  const applications = { 16: { plan_ids: [2], template_ids: [19] } };
  const sent = edit([4], [{ application_id: 17, applications }]);
  expect(textsOf(".plan-card strong")).toEqual(["Advance"]);
  expect(features()).toEqual(["Rental", "Firmware"]);
  expect(screen.queryByLabelText(/^Select applications for partners/)).toBeNull();
  await press("Advance");
  expect(sold()).toEqual(["Advance"]);
  expect(sent()).toMatchObject([{ applications }]);
  fireEvent.mouseDown(await screen.findByLabelText("Select Asset Types"));
  expect(textsOf(".ant-select-item-option")).toEqual(["All Assets", "DG Set"]);
});

test("an application that somebody uses can't be taken from the customer, others can", async () => {
  const stored = [16, 4].map((application_id) => ({ application_id, plan_id: 2 }));
  const sent = edit([5], stored, [16]);
  await choose("Select applications *:", "Generators");
  expect(sent()).toMatchObject([{ application_id: 16 }, { application_id: 4 }]);
  await choose("Select applications *:", "Energy");
  expect(sent()).toMatchObject([{ application_id: 16 }]);
});
