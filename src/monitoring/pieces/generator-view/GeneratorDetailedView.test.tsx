import { act, render, screen, within } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { processThingsList } from "@/data/digest";
import { getEventsList, getMissionList } from "@/data/endpoints/data";
import type { Event, Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import type { SubViewProps } from "../sub-view-props";
import { GeneratorDetailedView } from "./GeneratorDetailedView";

vi.mock("@/data/endpoints/data", () => ({
  getEventsList: vi.fn(),
  getMissionList: vi.fn(),
  getThingsParameterData: () => Promise.resolve({ status: "success", data: [] }),
}));
vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: () => null }));

const thing: Thing = {
  id: 7,
  name: "DG 7",
  category: 18,
  thing_details: { capacity: 200 },
  parameters: [
    { key: "fuel", name: "fuel", value: 40 },
    { key: "oil", name: "Low Oil", type: "fault", value: 1 },
  ],
};
const eventOf = (entity_id: number, name: string): Event => ({
  entity_type: "thing",
  entity_id,
  type: 2,
  generated_at: 1_700_000_000,
  message: "",
  tags: ["Activity"],
  details: { rule_template_name: name },
});

let socket: FakeSocket;
const show = () => {
  const totalData = { status: "success", things: [thing], things_categories: [] };
  const digest = processThingsList(totalData);
  const props = {
    page: { client_id: 5, application_id: 16, user_preferences: {} },
    thing,
    row: digest.latest_parameter_data[0],
    status: "1",
    totalData,
    digest,
    socket,
  } as unknown as SubViewProps;
  return act(async () => render(<GeneratorDetailedView {...props} />));
};

beforeEach(() => {
  vi.useFakeTimers();
  socket = new FakeSocket();
  vi.mocked(getMissionList).mockRejectedValue(new Error("offline"));
  vi.mocked(getEventsList).mockResolvedValue({
    response: {
      status: "success",
      events: [eventOf(7, "DG Started")],
      event_types: [{ id: 2, name: "activity" }],
    },
  });
});
afterEach(() => vi.useRealTimers());

test("an event shows at once, and a failed request takes only its own part", async () => {
  await show();
  const activity = screen.getByLabelText("Activity & Violation");
  const listed = () =>
    within(activity)
      .getAllByRole("listitem")
      .map(({ textContent }) => textContent?.slice(0, 10));
  expect(listed()).toEqual(["DG Started"]);
  socket.connect();
  socket.receive(SocketMessage.newEvent, eventOf(8, "Of another"));
  socket.receive(SocketMessage.newEvent, eventOf(7, "DG Stopped"));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(listed()).toEqual(["DG Stopped", "DG Started"]);

  expect(screen.getByText("The last run could not be loaded.")).toBeTruthy();
  expect(screen.getByText("The estimated runhour could not be loaded.")).toBeTruthy();
  expect(screen.getByText("80.00L")).toBeTruthy();
  expect(screen.getByLabelText("Active")).toBeTruthy();
});
