import { render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import type { OrdersHost } from "../host";
import { ThingChoice } from "./ThingChoice";

vi.mock("@/data/socket/open", () => ({ openSocket: () => new FakeSocket(), closeSocket() {} }));

test("machines whose state can't be had are no stopped ones: it is said, they can be chosen, and another try tells it", async () => {
  const machineOf = (id: number, mc_st: number) => ({
    id,
    name: `Genset ${id}`,
    category: 18,
    last_data_received_time: now(),
    parameters: [{ key: "mc_st", name: "", value: mc_st }],
  });
  const things = [machineOf(7, 1), machineOf(9, 0)];
  const list = "/vendors/1100/applications/17/things/list?rental=true";
  const known: Record<string, object> = { [list]: { status: "failure", message: "Not now." } };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  const location = { pathname: "/orders", search: "" };
  const page = { client_id: 1100, application_id: 17, user_preferences: {}, location, history: { location } };
  const onThingSelect = vi.fn<(thing_id: number) => void>();
  render(
    <ThingChoice
      host={{ page: page as unknown as PageProps } as OrdersHost}
      order={{ order_id: 5, rent_status: "ongoing" }}
      things={things.map(({ id, name }) => ({ id, name })) as never}
      thing_id={7}
      onThingSelect={onThingSelect}
    />,
  );
  await screen.findByText("The live state could not be loaded. Not now.");
  const told = () => textsOf(".order-things button");
  expect(told()).toEqual(["Genset 7", "Genset 9"]);
  await press("Genset 9");
  expect(onThingSelect.mock.calls).toEqual([[9]]);
  known[list] = { things };
  await press("Try again");
  await waitFor(() => expect(told()).toEqual(["RunningGenset 7", "StoppedGenset 9"]));
  expect(textsOf("[role=alert]")).toEqual([]);
});
