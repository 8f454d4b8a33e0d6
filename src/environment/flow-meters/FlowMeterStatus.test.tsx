import { act, render } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { FlowMeterStatus } from "./FlowMeterStatus";

const socket = new SubscribedSocket();
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things");
afterEach(() => vi.useRealTimers());

test("who watches how many flow meters are connected sees each that is lost, and each that came back unheard", async () => {
  vi.useFakeTimers();
  const things: Thing[] = [
    { id: 7, name: "Inlet", category: 86, status: "online" },
    { id: 8, name: "Outlet", category: 86, status: "offline" },
  ];
  const page = { client_id: 5, application_id: 16 } as PageProps;
  const { container } = render(<FlowMeterStatus page={page} things={things} />);
  act(() => socket.connect());
  expect(socket.sent.map(({ payload }) => payload)).toContainEqual({ client_id: 5, application_id: 16 });
  const tell = async (entity_id: number, tag: string, generated_at: number) => {
    socket.receive(SocketMessage.newEvent, { entity_type: "thing", entity_id, tags: [tag], generated_at });
    await act(() => vi.advanceTimersByTimeAsync(60_000));
  };
  await tell(7, "Offline", 1);
  expect(container.textContent).toBe("2 Flow Meter0 Online2 Offline");
  // What is told of the other one later leaves it offline.
  await tell(8, "Online", 2);
  expect(container.textContent).toBe("2 Flow Meter1 Online1 Offline");

  const now = things.map((thing) => ({ ...thing, status: "online" as const }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: now });
  socket.drop();
  act(() => socket.connect());
  await act(() => vi.advanceTimersByTimeAsync(100));
  expect(container.textContent).toBe("2 Flow Meter2 Online0 Offline");
  expect(getClientThingsList).toHaveBeenCalledExactlyOnceWith({ client_id: 5, application_id: 16 });
});
