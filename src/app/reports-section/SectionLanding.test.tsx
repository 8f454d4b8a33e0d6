import { render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { AccessKey, PageProps } from "@/data/access";
import { SectionLanding } from "./SectionLanding";

vi.mock("@/reports/landing/partner-tiles", () => ({ loadPartnerOffer: async () => ({ tiles: [] }) }));
vi.mock("@/reports/schedule/ScheduledReportsList", () => ({ ScheduledReportsList: () => null }));

test.each<[string, number, AccessKey[], string[]]>([
  ["a partner", 17, [], ["Asset Reports"]],
  ["a partner with schedules", 17, ["Reports:Scheduled"], ["Asset Reports", "Scheduled Reports"]],
  ["the owner", 12, [], ["Asset Reports", "Scheduled Reports"]],
])("the sections of the reports of %s", async (_name, application_id, enabled_features, sections) => {
  const partner = { client_id: 1100, application_id, enabled_features, user_preferences: {} };
  render(
    <SectionLanding partner={partner as unknown as PageProps} customers={[]} onCustomer={() => {}}>
      The tiles
    </SectionLanding>,
  );
  const shown = () => screen.getAllByRole("heading").map(({ textContent }) => textContent);
  await waitFor(() => expect(shown()).toEqual(sections));
});
