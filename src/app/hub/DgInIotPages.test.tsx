import { act, fireEvent, render, screen } from "@testing-library/react";
import { StrictMode, use, useState } from "react";
import { MemoryRouter } from "react-router";
import { beforeEach, expect, test, vi } from "vitest";
import type { PageProps, UserAccess } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getCustomerApplicationDetails } from "@/data/endpoints/session";
import type { HubProps } from "@/data/page-paths";
import { userZone } from "@/data/time";
import { CustomerOfThing } from "@/kit/generator/CustomerOfThing";
import { withRouter, type RouterProps } from "../with-router";
import { DgInIotPages } from "./DgInIotPages";
import type { ViewsFilterHeader } from "./ViewsFilterHeader";

vi.mock("@/data/endpoints/customers", () => ({ getClientCustomersList: vi.fn() }));
vi.mock("@/data/endpoints/session", () => ({ getCustomerApplicationDetails: vi.fn() }));
vi.mock("@/data/endpoints/things", () => ({
  getVendorThingsList: async (...request: unknown[]) => {
    thingsAsked = request;
    return {
      status: "success",
      things: owners.map((customer_id) => ({
        id: customer_id,
        category: 18,
        customer_id,
        is_iot_enabled: 1,
        is_rental: Number(customer_id === 7),
      })),
      things_categories: [{ id: 18, name: "DG Set" }],
    };
  },
}));
let thingsAsked: unknown[];
/** If only for a moment: a page begins to ask at once. */
const everShown = new Set<string>();
let header: ViewsFilterHeader["props"];
vi.mock("./ViewsFilterHeader", () => ({
  ViewsFilterHeader: (props: ViewsFilterHeader["props"]) => void (header = props),
}));
vi.mock("../routes/pages", () => ({
  pages: {
    GeneratorDashboard: async () => (props: PageProps) => {
      const text = `${props.client_id} ${props.client_name} ${props.getViewAccess(["Things:Edit"])}`;
      everShown.add(text);
      return <output aria-label="The page">{text}</output>;
    },
    ReportTemplates: async () => (props: PageProps) => (
      <output aria-label="The page">Reports of {props.client_name}</output>
    ),
    PartnerReportTemplates: async () => (props: PageProps) => (
      <output aria-label="The page">
        The own reports of {props.client_id}, {props.dg_in_iot_mode && "among the views"}
      </output>
    ),
    GeneratorMapView: async () =>
      function MapView({ functional_status }: HubProps) {
        const [began] = useState(functional_status);
        return (
          <>
            <output aria-label="The page">{owners.map(use(CustomerOfThing)).map(String).join()}</output>
            <output aria-label="The filter">{began}</output>
          </>
        );
      },
  },
}));

const customers = vi.mocked(getClientCustomersList);
const asked = vi.mocked(getCustomerApplicationDetails);
let answer: Record<number, (reply: UserAccess) => void>;
let address: RouterProps;
/** Of machines. */
let owners: number[];
/** Of the partner: 2 sells machines, 4 rents them out. */
let customer_type: number[];
/** 12 is that of the platform's staff. */
let application_id: number;
/** Among a phone's dashboards. */
let clubbed = false;

beforeEach(() => {
  answer = {};
  owners = [5, 7];
  customer_type = [2];
  application_id = 17;
  customers.mockImplementation(async () => ({
    status: "success",
    customers: owners.map((id) => ({ id, name: `Customer ${id}`, applications: [16] })),
  }));
  asked.mockImplementation(
    ({ client_id }) => new Promise((resolve) => (answer[Number(client_id)] = resolve)),
  );
});

const noteThings = vi.fn<NonNullable<PageProps["noteThings"]>>();
const partner = {
  noteThings,
  client_id: 1100,
  application_id: 17,
  app_name: "iot-platform",
  user_preferences: { timezone: "Asia/Kolkata" },
  match: { path: "", url: "/iot-platform/dg-monitoring/dashboard", params: {} },
} as unknown as PageProps;

const Hub = withRouter((router: RouterProps) => {
  address = router;
  return (
    <DgInIotPages
      {...{ ...partner, application_id, customer_type, clubbed, ...router }}
      match={{ ...partner.match, url: router.location.pathname }}
    />
  );
});

const open = (search = "") =>
  act(async () => {
    render(
      <StrictMode>
        <MemoryRouter initialEntries={[`/iot-platform/dg-monitoring/dashboard${search}`]}>
          <Hub />
        </MemoryRouter>
      </StrictMode>,
    );
  });
const choose = (id: number) => act(async () => header.onChoose({ ...header.filters!.choice, client_id: id }));
const reply = (id: number, access_list: UserAccess["access_list"], timezone = "Asia/Dubai") =>
  act(async () =>
    answer[id]!({
      status: "success",
      client_name: `Customer ${id}`,
      access_list,
      user_preferences: { timezone },
    }),
  );
const shown = () => screen.queryByLabelText("The page")?.textContent;

test("a slow answer about an earlier customer never shows under the later one", async () => {
  everShown.clear();
  await open();
  expect(address.location.search).toBe("?thing_type=18&client_id=5&end_iot_views=1");
  expect(customers.mock.lastCall).toEqual([1100, { lite: true }]);
  const query = { lite: true, without_device: false, status: "active" };
  expect(thingsAsked).toEqual([{ vendor_id: 1100, application_id: 17 }, query]);
  // The menu has the views of all that there is by now.
  expect(noteThings.mock.lastCall![0].things).toMatchObject([{ id: 5 }, { id: 7 }]);
  await reply(5, "*");
  expect(shown()).toBe("5 Customer 5 true");

  // While the rights are on their way nothing of the customer before is left.
  await choose(7);
  expect(shown()).toBeUndefined();
  await choose(5);
  const late = answer[7]!;
  await reply(5, "*");
  await act(async () => late({ status: "success", client_name: "Customer 7", access_list: [] }));
  expect(shown()).toBe("5 Customer 5 true");

  // Back leads to the customer that the address names.
  await act(async () => address.history.goBack());
  expect(shown()).toBeUndefined();
  await reply(7, [], "Europe/London");
  expect(shown()).toBe("7 Customer 7 false");
  expect([...everShown]).toEqual(["5 Customer 5 true", "7 Customer 7 false"]);
  expect(userZone()).toBe("Europe/London");
});

test("a command's question names a machine's customer, but nobody who may have given it back by now", async () => {
  owners = [5, 7, 9];
  await open();
  await act(async () => header.openPage("map-view"));
  await reply(5, "*");
  expect(shown()).toBe("Customer 5,undefined,Customer 9");
  await act(async () => header.openPage("dashboard"));
  expect(address.location.pathname).toBe("/iot-platform/dg-monitoring/dashboard");
});

test("among a phone's dashboards stands that of the customers' machines, whatever the address calls it", async () => {
  clubbed = true;
  await open();
  await act(async () => address.history.push("/iot-platform/application-dashboard"));
  await reply(5, "*");
  clubbed = false;
  expect([header.clubbed, header.page_name, shown()]).toEqual([true, "dashboard", "5 Customer 5 true"]);
});

test("a map begins anew with the state of machines that is chosen above it, and with all of them once that is cleared", async () => {
  customer_type = [4];
  await open();
  await act(async () => header.openPage("map-view"));
  await reply(5, "*");
  await act(async () => header.onChoose({ ...header.filters!.choice, functional_status: "breakdown" }));
  expect(screen.getByLabelText("The filter").textContent).toBe("breakdown");
  // Without it all of them come back.
  await act(async () => header.onChoose({ ...header.filters!.choice, functional_status: undefined }));
  expect(screen.getByLabelText("The filter").textContent).toBe("");
});

test.each([
  [16, "dg-monitoring"],
  [6, "environment-monitoring"],
])("the rights at a customer with application %i are those in %s", async (application, application_slug) => {
  const customer = { id: 5, name: "", applications: [application] };
  customers.mockResolvedValue({ status: "success", customers: [customer] });
  await open();
  expect(asked.mock.lastCall).toEqual([{ client_id: 5, application_slug }]);
});

test.each([
  ["the platform's staff also look", 12, 9],
  ["no partner looks", 17, undefined],
])("%s at the machines that another partner rents out", async (_, application, client_id) => {
  application_id = application;
  owners = [9];
  const rentalPartner = { id: 9, name: "Hire", applications: [17], customer_type: [4] };
  customers.mockResolvedValue({ status: "success", customers: [rentalPartner] });
  asked.mockClear();
  await open();
  expect(asked.mock.lastCall?.[0].client_id).toBe(client_id);
});

test("a failure stands in place of the page, not under the rights of the customer before", async () => {
  await open();
  await reply(5, "*");
  await choose(7);
  await act(async () => answer[7]!({ status: "failure", message: "Not now." }));
  expect(shown()).toBeUndefined();
  expect(screen.getByRole("alert").textContent).toContain("Not now.");
  fireEvent.click(screen.getByRole("button", { name: "Try again" }));
  await reply(7, "*");
  expect(shown()).toBe("7 Customer 7 true");
  await choose(5);
  await act(async () => answer[5]!({ status: 403, message: "Not yours." }));
  expect([shown(), screen.getByRole("alert").textContent]).toEqual([undefined, "Not yours."]);
});

test("behind the partner's own reports a customer is asked for anew", async () => {
  await open();
  await act(async () => answer[5]!({ status: "failure", message: "Not now." }));
  await act(async () => address.history.push("/iot-platform/dg-monitoring/oem-reports"));
  expect(shown()).toBe("The own reports of 1100, among the views");
  await act(async () => address.history.goBack());
  await reply(5, "*");
  expect(shown()).toBe("5 Customer 5 true");
});

test("the address of a machine finds a customer who had none before, and is asked about once", async () => {
  await open();
  await reply(5, "*");
  owners.push(9);
  await choose(9);
  await reply(9, "*");
  expect(shown()).toBe("9 Customer 9 true");

  const asked = customers.mock.calls.length;
  await choose(4);
  expect(screen.getByText("Customer Id is invalid !")).toBeTruthy();
  expect(customers).toHaveBeenCalledTimes(asked + 1);
});

test("without the list of customers there is the reason, and another try", async () => {
  customers.mockRejectedValue("Unable to load data!");
  await open("?thing_id=7");
  expect(screen.getByRole("alert").textContent).toContain("Unable to load data!");
  customers.mockResolvedValue({ status: "success", customers: [{ id: 7, name: "", applications: [16] }] });
  await act(async () => fireEvent.click(screen.getByRole("button", { name: "Try again" })));
  await reply(7, "*");
  expect(shown()).toBe("7 Customer 7 true");
  // The page goes on with the machine that the link has named.
  expect(address.location.search).toBe("?thing_type=18&client_id=7&end_iot_views=1&thing_id=7");
});

test("who goes on to another customer leaves the former one's machine behind, and Back leads to it", async () => {
  await open("?thing_type=18&client_id=7&end_iot_views=1&thing_id=7");
  await reply(7, "*");
  await choose(5);
  await reply(5, "*");
  expect([shown(), address.location.search]).toEqual([
    "5 Customer 5 true",
    "?thing_type=18&client_id=5&end_iot_views=1",
  ]);
  await act(async () => address.history.goBack());
  await reply(7, "*");
  expect([shown(), address.location.search]).toEqual([
    "7 Customer 7 true",
    "?thing_type=18&client_id=7&end_iot_views=1&thing_id=7",
  ]);
});

test("on the way to the reports and back customers and things are loaded anew, and what is chosen stays", async () => {
  customers.mockClear();
  await open("?thing_type=18&client_id=7");
  await reply(7, "*");
  const asked = customers.mock.calls.length;
  customers.mockRejectedValue("Unable to load data!");
  await act(async () => address.history.push("/iot-platform/dg-monitoring/reports"));
  expect(customers).toHaveBeenCalledTimes(asked + 1);
  expect(address.location.search).toContain("client_id=7");
  expect(shown()).toBe("Reports of Customer 7");
  customers.mockResolvedValue({ status: "success", customers: [{ id: 7, name: "", applications: [16] }] });
  await act(async () => address.history.push("/iot-platform/dg-monitoring/dashboard"));
  expect(customers).toHaveBeenCalledTimes(asked + 2);
  expect(shown()).toBe("7 Customer 7 true");
});
