import type { ComponentType } from "react";
import { cleanup, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { AccessKey } from "@/data/access";
import type { DevicePageProps } from "@/devices";
import { AssetAdd } from "./assets/AssetAdd";
import { AssetConfiguration } from "./assets/AssetConfiguration";
import { ThingAdd, ThingConfigure } from "./editor/thing-pages";
import { MobileThingConfiguration } from "./mobile-configuration/MobileThingConfiguration";
import { ThingQuickAdd } from "./quick-add/ThingQuickAdd";

afterEach(() => vi.unstubAllGlobals());

const stored = { customer_id: "5", application_id: "16", thing_id: "7" };

test.each<[string, ComponentType<DevicePageProps>, params: object, right: AccessKey, ofList: boolean]>([
  ["adds a thing", ThingAdd, {}, "ThingManagement:Add", true],
  ["configures a thing", ThingConfigure, stored, "ThingManagement:Edit", true],
  ["adds several things", ThingQuickAdd, {}, "ThingManagement:Add", true],
  ["adds an asset", AssetAdd, {}, "ThingManagement:Add", false],
  ["configures an asset", AssetConfiguration, stored, "ThingManagement:Edit", false],
  ["adds a thing on a phone", MobileThingConfiguration, {}, "ThingManagement:Add", false],
  ["configures a thing on a phone", MobileThingConfiguration, stored, "ThingManagement:Edit", false],
])("whoever %s needs the right to do so", (_, Page, params, right, ofList) => {
  vi.stubGlobal("fetch", () => new Promise(() => {}));
  const isDenied = (
    mayUse: (key: AccessKey) => boolean,
    enabled_features = ["ThingManagement:ThingList"],
  ) => {
    const page = {
      client_id: 500,
      application_id: 17,
      enabled_features,
      getViewAccess: (keys: AccessKey[]) => keys.some(mayUse),
      location: { pathname: "/things", search: "" },
      match: { params },
      history: {},
    } as unknown as DevicePageProps;
    render(<Page {...page} />, { wrapper: MemoryRouter });
    const notice = screen.queryByText("Access Denied");
    cleanup();
    return notice !== null;
  };
  expect(isDenied((key) => key !== right)).toBe(true);
  expect(isDenied((key) => key === right)).toBe(false);
  // A partner without the list of things doesn't have the pages behind it.
  expect(isDenied(() => true, [])).toBe(ofList);
});

test("who manages customers without the list of things can add a new customer's first one", () => {
  vi.stubGlobal("fetch", () => new Promise(() => {}));
  const page = {
    client_id: 500,
    application_id: 17,
    enabled_features: [],
    getViewAccess: () => true,
    location: { pathname: "/customers/5/things/add", search: "" },
    history: {},
  };
  const isDenied = (params: object) => {
    render(<ThingAdd {...({ ...page, match: { params } } as unknown as DevicePageProps)} />);
    const notice = screen.queryByText("Access Denied");
    cleanup();
    return notice !== null;
  };
  expect([{ customer_id: "5" }, stored].map(isDenied)).toEqual([false, true]);
});
