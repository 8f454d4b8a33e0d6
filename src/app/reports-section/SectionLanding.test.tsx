import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { AccessKey, PageProps } from "@/data/access";
import { press, textsOf } from "@/kit/fake-user";
import type { PartnerOffer } from "@/reports/landing/partner-tiles";
import { SectionLanding } from "./SectionLanding";

let offer: PartnerOffer = { tiles: [] };
afterEach(() => void (offer = { tiles: [] }));
vi.mock("@/reports/landing/partner-tiles", () => ({ loadPartnerOffer: async () => offer }));
vi.mock("@/reports/schedule/ScheduledReportsList", () => ({
  ScheduledReportsList: ({ client_id, application_id, zone }: Record<string, unknown>) => (
    <output>{`of ${client_id} in ${application_id}, by the clock of ${zone}`}</output>
  ),
}));

test.each<[string, number, AccessKey[], string[]]>([
  ["a partner", 17, [], ["Asset Reports"]],
  ["a partner with schedules", 17, ["Reports:Scheduled"], ["Asset Reports", "Scheduled Reports"]],
  ["the owner", 12, [], ["Asset Reports", "Scheduled Reports"]],
])("the sections of the reports of %s", async (_name, application_id, enabled_features, sections) => {
  const user_preferences = { timezone: "Asia/Kolkata" };
  const partner = { client_id: 1100, application_id, enabled_features, user_preferences };
  render(
    <SectionLanding partner={partner as unknown as PageProps} customers={[]} onCustomer={() => {}}>
      The tiles
    </SectionLanding>,
  );
  const shown = () => screen.getAllByRole("heading").map(({ textContent }) => textContent);
  await waitFor(() => expect(shown()).toEqual(sections));
  screen.getByText("The tiles");
  // They are the partner's own, whichever customer is chosen.
  const scheduled =
    sections.length > 1 ? `of 1100 in ${application_id}, by the clock of Asia/Kolkata` : undefined;
  expect(screen.queryByRole("status")?.textContent).toBe(scheduled);
});

test("the partner's own reports stand beside those of a customer, also once the platform can tell of them", async () => {
  offer = { tiles: [], failure: { kind: "failed", message: "Too busy." } };
  const partner = { client_id: 1100, application_id: 17, enabled_features: [], user_preferences: {} };
  render(
    <SectionLanding partner={partner as unknown as PageProps} customers={[]} onCustomer={() => {}}>
      The tiles
    </SectionLanding>,
    { wrapper: MemoryRouter },
  );
  await screen.findByText(/Too busy/);
  offer = { tiles: [{ label: "DG Status Report", icon: "summary", page: "/status" }] };
  await press("Try again");
  await screen.findByText("DG Status Report");
  expect(textsOf("h2")).toEqual(["Asset Reports", "Partner Report"]);
  expect(screen.queryByText(/Too busy/)).toBeNull();
});

test.each([
  ["who only rents things out goes back from a customer to the own ones", [4], [[1100]]],
  ["other partners always see a customer", [2], []],
])("%s", async (_name, customer_type, chosen) => {
  const partner = {
    client_id: 1100,
    application_id: 17,
    customer_type,
    enabled_features: [],
    user_preferences: {},
  };
  const onCustomer = vi.fn<(id: number) => void>();
  const customers = [
    { id: 30, name: "Mill" },
    { id: 31, name: "Dairy" },
  ];
  render(
    <SectionLanding partner={partner as unknown as PageProps} {...{ customers, onCustomer }} customer_id={31}>
      The tiles
    </SectionLanding>,
  );
  await screen.findByText("Dairy");
  for (const cross of screen.queryAllByLabelText("Clear")) fireEvent.click(cross);
  expect(onCustomer.mock.calls).toEqual(chosen);
});
