import { act, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { getThingsParameterData } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import { RunStatus, type Thing, WorkOrderStatus } from "@/data/records";
import { now, RENEWAL } from "@/data/time";
import type { LiveListener } from "../../live-things/options";
import type { MapPanelProps } from "../panel-props";
import { AirQualityPanel } from "./AirQualityPanel";
import { GenericPanelHeader } from "./GenericPanelHeader";
import { PollutionPanel } from "./PollutionPanel";

vi.mock("@/data/endpoints/alerts");
vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/services");

afterEach(() => void vi.useRealTimers());

const propsOf = (category: number, data = {}, things_categories: object[] = []) => {
  const parameters = ["pm2.5", "humid"].map((key) => ({ key, name: key, value: 150 }));
  const thing: Thing = { id: 7, name: "Station", category, parameters };
  const page = { client_id: 1, application_id: 16, user_preferences: {} };
  const row = { thing_id: 7, time: now(), data };
  return { page, thing, row, totalData: { things_categories }, isNarrow: true } as unknown as MapPanelProps;
};

test("a value that the newest message lacks is held to its limit, too", async () => {
  const rule = { is_active: true, tags: ["pm2.5", "Danger"], rule_data: { ul_danger: 100 } };
  vi.mocked(getThingAlertRules).mockResolvedValue({ status: "success", alert_rules: [rule] } as never);
  await act(async () => render(<PollutionPanel {...propsOf(21, { "pm2.5": "" })} />));
  expect(screen.getByTitle("Beyond the threshold").textContent).toBe("150.00");
});

test("an indoor monitor's pollutants are underlined in the colour of their index", async () => {
  const data = [{ thing_id: 7, time: now(), parameter_values: { "pm2.5": { aqi_subindex: 30 } } }];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  const real_time_parameters = [{ key: "pm2.5" }, { key: "humid" }];
  const category = { id: 89, name: "Monitor", pages: { panel: { real_time_parameters } } };
  await act(async () => render(<AirQualityPanel {...propsOf(89, { "pm2.5": 12, humid: 40 }, [category])} />));
  const colours = screen.getAllByRole("listitem").map(({ style }) => style.borderBottomColor);
  expect(colours).toEqual(["rgb(0, 176, 80)", ""]);
});

test("a generator's panel that stays open follows its work orders, also after a lost network", async () => {
  vi.useFakeTimers();
  let listener: LiveListener = {};
  const live = { listen: (one: LiveListener) => ((listener = one), () => {}) } as MapPanelProps["live"];
  const order = { id: 1, entity_id: 7, due_at: now() - 90_000, alert_stage: "Overdue", update_time: now() };
  const answer = (status?: number) =>
    vi
      .mocked(getServicesList)
      .mockResolvedValue(
        status === undefined ? { status: "failure" } : { status: "success", data: [{ ...order, status }] },
      );
  const renew = () => act(async () => void (await vi.advanceTimersByTimeAsync(RENEWAL)));

  answer();
  const props = { ...propsOf(18), status: RunStatus.notConnected, live };
  await act(async () => render(<GenericPanelHeader {...props} />));
  expect(screen.getByText("Maintenance could not be loaded")).toBeTruthy();
  answer(WorkOrderStatus.open);
  await act(async () => listener.onCatchUp?.());
  expect(screen.getByText("Maintenance overdue since 1 day")).toBeTruthy();
  answer();
  await renew();
  expect(screen.getByText("Maintenance overdue since 1 day")).toBeTruthy();
  answer(WorkOrderStatus.done);
  await renew();
  expect(screen.getByText(/^Maintenance completed on/)).toBeTruthy();
});
