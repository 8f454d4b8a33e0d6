import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getAllApplications } from "@/data/endpoints/customers";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { customerRowsOf } from "../list/rows";
import { customersViewerOf } from "../viewer";
import { CustomerApplicationsView } from "./CustomerApplicationsView";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");

const status = "success";
const feature = (group_name: string, feature_key: string) => ({
  group_name,
  feature_list: [{ feature_key, feature_name: group_name }],
});

test("each application of a customer stands with its plan, features, add-ons and asset types", async () => {
  vi.mocked(getApplicationThingCategories).mockResolvedValue({
    status,
    applications: [{ id: 16, categories: [18, 71] }],
    things_categories: [
      { id: 18, name: "DG Set" },
      { id: 71, name: "Tank" },
    ],
  } as never);
  vi.mocked(getAllApplications).mockResolvedValue({
    status,
    applications: [
      {
        id: 16,
        name: "DG Monitoring",
        plans: [
          { plan_id: 2, plan_name: "Advance", plan_description: "For many" },
          { plan_id: 17, plan_name: "Enterprise", plan_description: "Made to measure" },
        ],
        features: {
          feature_groups: [
            feature("Panel View", "AccessData:PanelView"),
            feature("Lock", "RemoteLock:RemoteLock"),
          ],
        },
      },
      {
        id: 4,
        name: "Energy",
        plans: [{ plan_id: 2, plan_name: "Meters", plan_description: "All of them" }],
      },
    ],
  } as never);
  const page = {
    client_id: 1,
    application_id: 12,
    app_name: "kelvra-x",
    enabled_features: [],
    getViewAccess: () => true,
  } as unknown as PageProps;
  const [row] = customerRowsOf({ status, customers: [{ id: 7, name: "Mill", applications: [16, 4] }] });
  const info = {
    status,
    allowed_thing_categories: [71],
    fuel_delivery: [{ id: 1 }],
    application_details: [
      {
        application_id: 16,
        application_name: "DG Monitoring",
        plan_id: 17,
        features_list: ["AccessData:PanelView" as const],
        alert_delivery_media: ["email", "sms"],
      },
      { application_id: 4, application_name: "Energy", plan_id: 2 },
    ],
  };
  const onEdit = vi.fn<(id: number) => void>();
  const details = { row: row!, info, availableThingCategories: [], isPomoAvailable: false };
  const { container } = await act(async () =>
    render(
      <CustomerApplicationsView {...{ page, details, onEdit }} viewer={customersViewerOf(page)} row={row!} />,
      { wrapper: MemoryRouter },
    ),
  );
  const cards = [...container.querySelectorAll("section")].map((card) =>
    [...card.querySelectorAll("h3, h4, strong, p, li")].map(({ textContent }) => textContent),
  );
  expect(cards).toEqual([
    [
      "DG Monitoring",
      ...["Solution Plan", "Enterprise", "Made to measure"],
      ...["Solution Features", "Panel View"],
      ...["Add Ons", "SMS", "Automated Fuel Delivery"],
      ...["Asset Types", "Tank"],
    ],
    [
      "Energy",
      ...["Solution Plan", "Meters", "All of them"],
      ...["Solution Features", "Dashboard", "User Management", "Thing Management"],
    ],
  ]);
  fireEvent.click(screen.getByRole("button", { name: "Edit Energy" }));
  expect(onEdit).toHaveBeenCalledWith(4);
});
