import { render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { press } from "@/kit/fake-user";
import type { ReportProps } from "../../framework/definition";
import { sampleThing } from "../../framework/samples";
import { AvailabilityView } from "./AvailabilityView";

afterEach(() => vi.unstubAllGlobals());

const things = [1, 2].map((id) => sampleThing(id, [], { customer_id: 11, vendor_id: 10 }));
const customers = [
  { id: 10, name: "Hire", is_vendor: 1 as const, vendor_id: 1 },
  { id: 11, name: "Mills", is_vendor: 0 as const, vendor_id: 10 },
];
const categories = [{ id: 18, name: "DG Set" }];

test("what the address chooses is asked for, and what a schedule of it begins with", async () => {
  const platform = fakeAnswers({
    "things/list": { things, things_categories: categories },
    "customers/list": { customers },
    "users/list": { user_details: [] },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const search = "?filter=category:18,vendor_id:10,client_id:11,thing_id:2,date_range:1582934400-1583107199";
  const location = { pathname: "/kelvra-x/partner-reports/data-availability-report", search };
  const page = {
    client_id: 1,
    application_id: 12,
    enabled_features: [],
    user_preferences: {},
    location,
    history: { location },
  };
  render(
    <AvailabilityView
      page={page as unknown as ReportProps}
      catalogue={{ things, categories, customers, hasVendors: true }}
      header={{ title: "Data Availability" }}
    />,
  );
  await vi.waitFor(() => expect(screen.getByLabelText("Schedule")).toHaveProperty("disabled", false));
  const range = { from_time: 1_582_934_400, upto_time: 1_583_107_199 };
  expect(platform.taken()).toEqual([["/clients/1/data-availability/list", { ...range, thing_ids: [2] }]]);
  await press("Schedule");
  await screen.findByText(/Report Name/);
  expect(screen.getByRole("dialog", { hidden: true }).textContent).toMatch(
    /Base Report - Data Availability Report.*CategoryDG SetSelect PartnerHireSelect CustomerMillsSelect ThingsThing 2Users/,
  );
});
