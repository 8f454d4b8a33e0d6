import { expect, test, vi } from "vitest";
import type { CommandAnswer } from "./events";
import { FakeSocket } from "./fake-socket";
import {
  startServiceCalibration,
  subscribeToServiceDetails,
  subscribeToThingsData,
  triggerThingCommand,
} from "./platform";

test("the values of things come by the channel of their period, and a work order's details by its id", () => {
  const socket = new FakeSocket();
  const subscribe = (ids: number[] | undefined, period?: number) =>
    subscribeToThingsData(socket.asPlatformSocket, ids, period);
  subscribe([5], 3600);
  socket.connected = true;
  for (const period of [undefined, 300, 900, 3600, 86_400, 600]) subscribe([5], period);
  subscribe([7, 8], 3600);
  subscribe(undefined);
  subscribeToServiceDetails(socket.asPlatformSocket, 31);
  expect(socket.sent.map(({ payload }) => payload)).toEqual([
    { channel_name: "station-raw-data", station_id: 5 },
    { channel_name: "station-5-min-avg-data", station_id: 5 },
    { channel_name: "station-15-min-avg-data", station_id: 5 },
    { channel_name: "station-1-hr-avg-data", station_id: 5 },
    { channel_name: "station-1-day-avg-data", station_id: 5 },
    { channel_name: "station-raw-data", station_id: 5 },
    { channel_name: "station-1-hr-avg-data", station_id: 7 },
    { channel_name: "station-1-hr-avg-data", station_id: 8 },
    { service_id: 31 },
  ]);
});

const refusal = { status: "failure", message: "Wrong password" };
const unanswered = {
  status: "failure",
  message: "The platform didn't answer. Please check the machine before you try again.",
};

test.each<[string, CommandAnswer | undefined, CommandAnswer]>([
  ["accepts", { status: "success", message: "Starting" }, { status: "success", message: "Starting" }],
  ["refuses", refusal, refusal],
  ["answers with nothing", undefined, unanswered],
])("whoever gives a command that the platform %s learns just that", async (_, reply, learnt) => {
  const heard: [string, object][] = [];
  const socket = {
    ask: async <Answer>(name: string, payload: object) => {
      heard.push([name, payload]);
      return reply as Answer | undefined;
    },
  };
  const answered = vi.fn<(answer: CommandAnswer) => void>();
  triggerThingCommand(socket, "dg_stop", "secret", 7, 5, 16, answered);
  startServiceCalibration(socket, 31, answered);
  await vi.waitFor(() => expect(answered.mock.calls).toEqual([[learnt], [learnt]]));
  expect(heard).toEqual([
    [
      "trigger_thing_command",
      { command: "dg_stop", password: "secret", thing_id: 7, client_id: 5, application_id: 16 },
    ],
    ["svc::rc::start", { calibration_id: 31 }],
  ]);
});
