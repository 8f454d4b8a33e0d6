import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import type { AssetDashboardProps } from "./dashboard-props";
import { GenericAssetDashboard } from "./GenericAssetDashboard";

vi.mock("@/data/endpoints/things", () => ({ getClientThingsList: vi.fn() }));
const told = (kind: string) => (props: AssetDashboardProps) => (
  <output>{[kind, props.pageBtn, ...props.totalData.things!.map(({ name }) => name)].join(" ")}</output>
);
vi.mock("./GeneratorAssetDashboard", () => ({ GeneratorAssetDashboard: told("Generators") }));
vi.mock("@/environment", () => ({ FlowMeterDashboard: told("Meters") }));

test("each kind of assets has its own dashboard, with a list of its own things that is asked for anew", async () => {
  const things = [
    { id: 1, name: "Mill", category: 18 },
    { id: 2, name: "Inlet", category: 86 },
    { id: 3, name: "Outlet", category: 86 },
  ];
  const ask = vi.mocked(getClientThingsList).mockReset().mockResolvedValue({ status: "success", things });
  const page = { client_id: 5, application_id: 16, logged_in_user_client_id: 1, user_preferences: {} };
  await act(async () => void render(<GenericAssetDashboard {...(page as unknown as PageProps)} />));
  expect(screen.getByRole("status").textContent).toBe("Generators insights Mill");

  const change = async (kind: string) => {
    fireEvent.mouseDown(screen.getByRole("combobox", { name: "Kind of assets" }));
    await act(async () => void fireEvent.click(screen.getAllByText(kind).at(-1)!));
  };
  await change("Flow Meter");
  expect(screen.getByRole("status").textContent).toBe("Meters insights Inlet Outlet");
  expect(ask.mock.calls).toEqual(Array(2).fill([{ client_id: 5, application_id: 16 }]));
  await act(async () => void fireEvent.click(screen.getByRole("button", { name: "Asset Information" })));
  expect(screen.getByRole("status").textContent).toBe("Meters asset_info Inlet Outlet");

  ask.mockRejectedValue("Unable to load data!");
  await change("DG Set");
  expect(screen.getByRole("alert").textContent).toContain("Unable to load data!");
  ask.mockResolvedValue({ status: "success", things });
  await act(async () => void fireEvent.click(screen.getByText("Try again")));
  expect(screen.getByRole("status").textContent).toBe("Generators asset_info Mill");

  // Who changes twice gets what was asked for last, also when the first answer comes later.
  let answerFirst = (_reply: object) => {};
  ask.mockReturnValueOnce(new Promise((resolve) => (answerFirst = resolve)));
  await change("Flow Meter");
  ask.mockResolvedValue({ status: "success", things: [...things, { id: 4, name: "Dock", category: 18 }] });
  await change("DG Set");
  await act(async () => answerFirst({ status: "success", things }));
  expect(screen.getByRole("status").textContent).toBe("Generators asset_info Mill Dock");
});

test("a partner sees the assets of the kind that is chosen around the page, and of those that are rented out alone", async () => {
  const things = [
    { id: 1, name: "Mill", category: 18, is_rental: 1 },
    { id: 2, name: "Dock", category: 18, is_rental: 0 },
    { id: 3, name: "Inlet", category: 86, is_rental: 1 },
  ];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const hub = { dg_in_iot_mode: true, thing_type: 18, is_rental_selected: true };
  const page = { client_id: 5, application_id: 16, user_preferences: {}, ...hub };
  await act(async () => void render(<GenericAssetDashboard {...(page as unknown as PageProps)} />));
  expect(screen.getByRole("status").textContent).toBe("Generators insights Mill");
  expect(screen.queryByRole("combobox")).toBeNull();
  // Vehicles have no dashboard of this sort.
  cleanup();
  const ofVehicles = { ...page, thing_type: 67 } as unknown as PageProps;
  await act(async () => void render(<GenericAssetDashboard {...ofVehicles} />));
  expect(screen.getByText("No Asset Dashboard found")).toBeTruthy();
});

test("a customer has the insights of his own assets, and no 'Asset Information', which is for partners", async () => {
  const things = [{ id: 2, name: "Inlet", category: 86 }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const page = { client_id: 5, application_id: 16, logged_in_user_client_id: 5, user_preferences: {} };
  await act(async () => void render(<GenericAssetDashboard {...(page as unknown as PageProps)} />));
  expect(screen.getByRole("status").textContent).toBe("Meters insights Inlet");
  expect(screen.queryByText("Asset Information")).toBeNull();
});
