import { expect, it } from "vitest";
import type { PageProps } from "@/data/access";
import { hasThingView } from "./thing-views";

it.each([
  ["detailed-view", true],
  ["real-time", false],
  ["reports/fault-reports", true],
])("a partner has the %s of a compressor: %s", (view, has) => {
  const page = {
    dg_in_iot_mode: true,
    location: { pathname: "/iot-platform/dg-monitoring/map-view", search: "" },
    supportedViewsPage: (asked: string) => asked === "detailed-view" && 73,
  } as unknown as PageProps;
  expect(hasThingView(page, view, { id: 1, name: "Compressor", category: 73 })).toBe(has);
});
