import { act, render } from "@testing-library/react";
import { range } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import type { RentalOrder } from "@/data/records";
import { now, RENEWAL, setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { textsOf } from "@/kit/fake-user";
import type { getRentedDays } from "../../rented-days";
import { ThingConsumption } from "./ThingConsumption";
import type { OrderThing } from "./things";

const start_date = Date.parse("2026-03-01T00:00+05:30") / 1000;

vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => {
    const [drawn] = graphData.series_data as { data: [at: number, used: number][] }[];
    return <output>{drawn ? drawn.data.map(([, used]) => used).join() : "no days"}</output>;
  },
}));
let days: number;
beforeEach(() => void (days = 1));
/** Each machine ran as many hours as its number says, on each day so far, and made 10.5 kWh in each. */
vi.mock("../../rented-days", async (original) => ({
  ...(await original<typeof import("../../rented-days")>()),
  getRentedDays: (async (_, { things }, [key]) =>
    things.flatMap((thing_id) =>
      range(days).map((day) => ({
        thing_id,
        time: start_date + day * 86_400,
        parameter_values: { [key!]: { sum: (key === "calculated_energy" ? 10.5 : 3600) * thing_id } },
      })),
    )) as typeof getRentedDays,
}));

test("of an order that is billed once, each machine has its own days", async () => {
  setUserZone("Asia/Kolkata");
  const order: RentalOrder = {
    order_id: 1,
    category_id: 18,
    billing_cycle: "one_time",
    rent_status: "completed",
    start_date,
    end_date: start_date + 2 * 86_400 - 1,
  };
  const ids = { client_id: 5, application_id: 16 };
  const of = (id: number, change?: Partial<RentalOrder>) => (
    <ThingConsumption ids={ids} order={{ ...order, ...change }} thing={{ id } as OrderThing} />
  );
  const { rerender } = render(of(7));
  await act(async () => {});
  expect(textsOf("output")).toEqual(["7,0"]);
  await act(async () => rerender(of(9)));
  expect(textsOf("output")).toEqual(["9,0"]);
  // Electrical machines are billed by energy.
  await act(async () => rerender(of(8, { category_id: 78 })));
  expect(textsOf("output")).toEqual(["84,0"]);
  // This one goes out only tomorrow.
  const things = [{ id: 11, start_time: now() + 86_400 }];
  await act(async () => rerender(of(11, { rent_status: "ongoing", things })));
  expect(textsOf("output")).toEqual(["no days"]);
});

test("the hours of an order that is billed once grow while its page is open, also into the next day", async () => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: (start_date + 86_400 - 60) * 1000 });
  const order: RentalOrder = {
    order_id: 1,
    category_id: 18,
    billing_cycle: "one_time",
    rent_status: "ongoing",
    start_date,
    end_date: start_date + 5 * 86_400 - 1,
  };
  const ids = { client_id: 5, application_id: 16 };
  await act(async () => render(<ThingConsumption ids={ids} order={order} thing={{ id: 7 } as OrderThing} />));
  expect(textsOf("output")).toEqual(["7"]);
  days = 2;
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(textsOf("output")).toEqual(["7,7"]);
  vi.useRealTimers();
});
