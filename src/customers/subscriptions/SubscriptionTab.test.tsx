import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList, getPlatformDashboardData } from "@/data/endpoints/customers";
import { getSubscriptionsList, getSubscriptionTemplates } from "@/data/endpoints/subscriptions";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { SubscriptionList } from "./SubscriptionList";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/subscriptions");
vi.mock("@/data/endpoints/things");

const location = { pathname: "/kelvra-x/subscriptions", search: "" };
const page = {
  client_id: 1,
  application_id: 12,
  logged_in_user_client_id: 1,
  getViewAccess: () => true,
  t: (key: string) => key,
  location,
  history: { location },
} as unknown as PageProps;

const haveCustomers = (...names: string[]) =>
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    customers: names.map((name, id) => ({ id, name })),
  } as never);

beforeEach(() => {
  for (const endpoint of [getSubscriptionTemplates, getPlatformDashboardData, getApplicationThingCategories])
    vi.mocked(endpoint).mockResolvedValue({ status: "success" } as never);
  vi.mocked(getSubscriptionsList).mockResolvedValue({ status: "success", subscriptions: [] } as never);
});

test("a customer who was added since the page was opened can be billed", async () => {
  haveCustomers("", "", "Asha Mills");
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  haveCustomers("", "", "Asha Mills", "Borg Dairy");
  await act(async () => fireEvent.click(screen.getByRole("button", { name: "Add Subscription" })));
  fireEvent.mouseDown(screen.getByLabelText("Owner *"));
  expect(screen.getByTitle("Borg Dairy")).toBeTruthy();
});

test("the list stays when the months are chosen again that it shows", async () => {
  haveCustomers();
  await act(async () => render(<SubscriptionList {...page} />, { wrapper: MemoryRouter }));
  const choose = async () => {
    fireEvent.mouseDown(screen.getByPlaceholderText("Ending from"));
    fireEvent.click(screen.getByPlaceholderText("Ending from"));
    for (const month of ["Jan", "Mar"])
      await act(async () => fireEvent.click(screen.getAllByText(month)[0]!));
  };
  await choose();
  await choose();
  expect(screen.getByText("No subscriptions found")).toBeTruthy();
});
