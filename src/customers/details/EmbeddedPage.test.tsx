import { useState } from "react";
import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { press } from "@/kit/fake-user";
import { customerRowsOf } from "../list/rows";
import { placeOf } from "../place";
import { customersViewerOf } from "../viewer";
import { EmbeddedPage, isEmbeddedPage } from "./EmbeddedPage";

interface Shown {
  customer_id: number;
  client_id: number;
  application_id: number;
  vendor_id: number;
  details_customer_data?: { customer_name: string };
  customer_list?: { name: string }[];
  is_customer_details?: boolean;
  all_app_list?: { name: string }[];
  onChanged(): void;
  is_application_filter: boolean;
  application_select_list?: { name: string }[];
}

/** The pages of other rooms, each of which says what it got: "ThingList of 7, Machines". */
const pages = vi.hoisted(() => (...names: string[]) => {
  const page = (name: string) => (props: Shown) => {
    const applications = props.application_select_list?.map((one) => one.name).join();
    return `${name} of ${props.customer_id}, ${props.is_application_filter && applications}`;
  };
  return Object.fromEntries(names.map((name) => [name, page(name)]));
});
vi.mock("@/alerts", () => {
  const page = (name: string) => (props: Shown) =>
    `${name} of ${props.customer_id}, whom ${props.vendor_id} serves, ` +
    `as ${props.details_customer_data?.customer_name ?? props.client_id} in ${props.application_id}`;
  return { IotRuleManagement: page("IotRuleManagement"), RuleManagement: page("RuleManagement") };
});
vi.mock("@/devices", () =>
  pages(
    "AssignedDevice",
    "DeviceCalibration",
    "DeviceCommunication",
    "DeviceConfiguration",
    "DeviceCustomCommand",
    "DeviceHealth",
  ),
);
vi.mock("@/rental", () => pages("AssetList"));
interface NewThing {
  customer_id: number;
  customer_name: string;
  selected_application_id: number;
  successModalClose(): void;
  onClose(): void;
}
/** The customer's things, on the platform. */
const stored = ["Pump"];
vi.mock("@/things", () => {
  const shown = pages("AssetAdd", "AssetConfiguration", "ThingAdd", "ThingConfigure", "ThingList");
  return {
    ...shown,
    ThingList: (props: Shown) => {
      // It asks for them once.
      const [things] = useState(() => stored.join());
      return (
        <>
          <p>{shown.ThingList!(props)}</p>
          <p>{things}</p>
          <p>It can go to {props.customer_list?.map(({ name }) => name).join(", ")}</p>
        </>
      );
    },
    CustomerThingAddForm: ({ successModalClose, onClose, ...of }: NewThing) => {
      const add = () => {
        stored.push("Crane");
        successModalClose();
      };
      return (
        <>
          <button onClick={add}>
            New thing of {of.customer_name}, {of.customer_id}, in {of.selected_application_id}
          </button>
          <button onClick={onClose}>No other</button>
        </>
      );
    },
  };
});
vi.mock("@/users", () => ({
  UsersManagement: ({ customer_id, onChanged }: Shown) => (
    <button onClick={onChanged}>Delete a user of {customer_id}</button>
  ),
}));
vi.mock("../change-log/ChangeLogView", () => ({
  ChangeLogView: ({ customer_id, is_customer_details, all_app_list }: Shown) =>
    is_customer_details && `Changes of ${customer_id} in ${all_app_list?.map(({ name }) => name).join()}`,
}));

const returnTo = vi.fn<(path: string) => void>();
const page = {
  history: { returnTo },
  client_id: 1,
  vendor_id: 1,
  application_id: 12,
  enabled_features: [],
  getViewAccess: () => true,
  match: { params: { application_id: "16" } },
} as unknown as PageProps;

const onChanged = vi.fn<() => void>();
function open(path: string, is_vendor = 0, viewer = page) {
  const pathname = `/kelvra-x/customer-management/7/${path}`;
  const place = placeOf({ pathname, search: "" });
  if (place.kind !== "customer" || !isEmbeddedPage(place.body)) throw new Error("It opens no page.");
  const [row] = customerRowsOf({
    status: "success",
    customers: [{ id: 7, name: "Mill", vendor_id: 57, is_vendor }],
  });
  const info = { status: "success", customer_name: "Mill Works" };
  render(
    <EmbeddedPage
      page={viewer}
      body={place.body}
      viewer={customersViewerOf(viewer)}
      row={row!}
      details={{ row: row!, info, availableThingCategories: [], isPomoAvailable: false }}
      listing={{ rows: [row!], applications: [{ id: 16, name: "Machines" }] }}
      applications={[
        { value: 4, name: "Energy" },
        { value: 16, name: "Machines" },
      ]}
      onChanged={onChanged}
    />,
  );
}

test("a customer's quick new thing is added to it, in the application of the address, and stands in its list", async () => {
  open("applications/16/things/quick-add");
  await screen.findByText(/New thing of Mill, 7, in 16$/);
  screen.getByText("Pump");
  screen.getByText("It can go to Mill");
  await press(/^New thing/);
  expect(screen.getByText("Pump,Crane")).toBeTruthy();
  await press("No other");
  const list = "/kelvra-x/customer-management/7/applications/16/things/list";
  expect(returnTo.mock.calls).toEqual([[list]]);
});

test("who may add no things doesn't reach their form by its address either", () => {
  open("applications/16/things/quick-add", 0, { ...page, getViewAccess: () => false });
  screen.getByText("Access Denied");
  expect(screen.queryByText("Pump")).toBeNull();
});

test.each([
  ["things/add", "ThingAdd"],
  ["things/9/configuration/general", "ThingConfigure"],
  ["things/list", "ThingList"],
  ["rental-assets/list", "AssetList"],
  ["rental-assets/add", "AssetAdd"],
  ["rental-assets/9/configuration/general", "AssetConfiguration"],
  ["devices/list", "AssignedDevice"],
  ["devices/4/configuration", "DeviceConfiguration"],
  ["devices/4/calibration", "DeviceCalibration"],
  ["devices/4/custom-command", "DeviceCustomCommand"],
  ["devices/4/communication", "DeviceCommunication"],
  ["devices/4/health", "DeviceHealth"],
])("in a customer's drawer %s opens %s for that customer", (path, name) => {
  open(`applications/16/${path}`);
  expect(screen.getByText(`${name} of 7, Energy,Machines`)).toBeTruthy();
});

test.each([
  ["an end customer's alerts are those of its things", 0, "RuleManagement", "1 in 12"],
  ["a partner's alerts are also those of its orders", 1, "IotRuleManagement", "Mill Works in 17"],
])("%s", (_, is_vendor, name, viewer) => {
  open("alerts", is_vendor);
  expect(screen.getByText(`${name} of 7, whom 57 serves, as ${viewer}`)).toBeTruthy();
});

test("a customer's changes can be narrowed to its applications, and its details are read anew after its users changed", async () => {
  open("change-logs");
  await screen.findByText("Changes of 7 in Machines");
  open("applications/all/users/view");
  expect(onChanged).not.toHaveBeenCalled();
  await press("Delete a user of 7");
  expect(onChanged).toHaveBeenCalledOnce();
});
