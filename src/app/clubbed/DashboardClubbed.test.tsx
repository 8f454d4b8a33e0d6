import { render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { DashboardClubbed } from "./DashboardClubbed";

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
