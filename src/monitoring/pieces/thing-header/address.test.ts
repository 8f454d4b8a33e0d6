import { expect, it } from "vitest";
import type { PageProps } from "@/data/access";
import type { Thing } from "@/data/records";
import { detailedViewPath, listPath, readAddress, realTimePath } from "./address";

const pageAt = (search: string) =>
  ({
    application_id: 16,
    client_id: 5,
    logged_in_user_client_id: 5,
    location: { pathname: "/detailed-view", search },
  }) as PageProps;

const meter: Thing = { id: 7, name: "Meter", category: 86 };
const shown = { thing_id: 7, selected_param: "pm2.5", time_duration: "custom", custom: [100, 200] as const };

it.each([
  ["", "?from=map", "/map-view"],
  ["?from=panel&thing_id=3", "?from=panel", "/panel-view?view=panel"],
  ["?from=assets&thing_id=3", "?from=assets", "/asset-dashboard"],
  [
    "?from=panel?filter=category:45,search:a%20b&thing_id=3",
    "?from=panel?filter=category:45,search:a%20b",
    "/panel-view?view=panel?filter=category:45,search:a%20b",
  ],
])("an address %s keeps the way back", (search, origin, list) => {
  const page = pageAt(search);
  const path = detailedViewPath(page, { ...shown, custom: [100, 200] });
  expect(path).toBe(
    `/detailed-view${origin}&thing_id=7&selected_param=pm2.5&time_duration=custom&from_time=100&upto_time=200`,
  );
  expect(readAddress(path.slice(path.indexOf("?")))).toEqual(shown);
  expect(listPath(page, meter)).toBe(list);
  expect(realTimePath(page, 7)).toBe(`/real-time${origin}&thing_id=7`);
});

it("a partner without a map of such things goes back to their cards", () => {
  const page = { ...pageAt("?from=map&thing_id=7"), dg_in_iot_mode: true };
  const backWith = (supportedViewsPage: PageProps["supportedViewsPage"]) =>
    listPath({ ...page, supportedViewsPage }, meter).split("?")[0];
  expect(backWith((view) => view !== "map-view" && 86)).toBe("/iot-platform/dg-monitoring/panel-view");
  expect(backWith(() => 86)).toBe("/iot-platform/dg-monitoring/map-view");
});

it("what an address leaves out, or has wrong, is left open", () => {
  expect(readAddress("?thing_id=abc&time_duration=custom&from_time=200&upto_time=100")).toEqual({
    time_duration: "custom",
  });
});
