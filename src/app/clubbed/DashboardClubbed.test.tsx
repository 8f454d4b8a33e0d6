import { render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { AccessKey, PageProps } from "@/data/access";
import { DashboardClubbed } from "./DashboardClubbed";
import { getPagesMap } from "./dashboards";

test("a partner without any dashboard begins with the customers", () => {
  const history = { replace: vi.fn<(path: string) => void>() };
  const page = { app_name: "iot-platform", application_id: 17, enabled_features: [], history };
  render(
    <DashboardClubbed
      {...(page as unknown as PageProps)}
      location={{ pathname: "/", search: "", hash: "" }}
    />,
  );
  expect(history.replace.mock.calls).toEqual([["/iot-platform/customer-management"]]);
});

test.each<[string, number, AccessKey[], boolean, string[]]>([
  ["the owner", 12, [], false, ["OEM Dashboard", "Things Dashboard"]],
  ["who rents machines out", 17, ["ThingsRental:ThingsRental"], false, ["Order Dashboard"]],
  [
    "a partner with everything",
    17,
    ["Dashboard:Dashboard", "ThingsRental:ThingsRental"],
    true,
    ["Order Dashboard", "OEM Dashboard", "Things Dashboard"],
  ],
])("the dashboards on the phone of %s", (_name, application_id, enabled_features, seesData, titles) => {
  const supportedViewsPage = () => 18;
  const page = { application_id, enabled_features, viewDataAccess: () => seesData, supportedViewsPage };
  expect(getPagesMap(page).map(({ title }) => title)).toEqual(titles);
});
