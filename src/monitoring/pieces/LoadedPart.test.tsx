import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { LoadedPart } from "./LoadedPart";

test("a part says when it failed, tries again, and then goes on live", async () => {
  vi.useFakeTimers();
  const socket = new FakeSocket();
  const load = vi
    .fn<() => Promise<number>>()
    .mockRejectedValueOnce(new Error("offline"))
    .mockRejectedValueOnce(new Error("offline"))
    .mockResolvedValue(1);
  const draw = vi.fn((data: number) => <output>{data}</output>);
  const part = (
    <LoadedPart
      load={load}
      socket={socket.asPlatformSocket}
      thing_id={7}
      follow={(data, { raw_data }) => data + Number(raw_data[0]?.data["more"])}
      failure="Nothing came."
    >
      {draw}
    </LoadedPart>
  );
  await act(async () => render(part));
  for (let failed = 1; failed <= 2; failed++) {
    expect(screen.getByText("Nothing came.")).toBeTruthy();
    await act(async () => fireEvent.click(screen.getByText("Try again")));
  }
  expect(screen.getByText("1")).toBeTruthy();

  const send = (thing_id: number, more: number) => {
    socket.receive(SocketMessage.newData, { thing_id, time: 5, type: "raw", data: { more } });
    act(() => void vi.advanceTimersByTime(1000));
  };
  send(7, 2);
  expect(screen.getByText("3")).toBeTruthy();
  const drawn = draw.mock.calls.length;
  send(7, 0);
  send(8, 2);
  expect(draw.mock.calls.length).toBe(drawn);

  // What happened while the connection was lost is asked for, and goes on with what is said meanwhile.
  act(() => socket.connect());
  let answer = (_: number) => {};
  load.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  socket.drop();
  await act(async () => socket.connect());
  send(7, 5);
  await act(async () => answer(20));
  expect(screen.getByText("25")).toBeTruthy();

  // A network that has just come back may not work at once: what is known stays until there is an answer.
  load.mockRejectedValueOnce(new Error("offline")).mockResolvedValue(30);
  socket.drop();
  await act(async () => socket.connect());
  expect(screen.getByText("25")).toBeTruthy();
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(screen.getByText("30")).toBeTruthy();
  expect(screen.queryByRole("alert")).toBeNull();
  vi.useRealTimers();
});

test("what no message tells is renewed, from what is known by then", async () => {
  vi.useFakeTimers();
  const load = vi.fn(async (known = 0) => known + 1);
  const part = (
    <LoadedPart
      load={load}
      every={1000}
      socket={new FakeSocket().asPlatformSocket}
      thing_id={7}
      follow={(data) => data}
      failure=""
    >
      {(data) => <output>{data}</output>}
    </LoadedPart>
  );
  const { unmount } = render(part);
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
  await pass(500);
  await pass(1000);
  await pass(1000);
  expect(screen.getByText("3")).toBeTruthy();
  load.mockRejectedValueOnce(new Error("refused"));
  await pass(1000);
  expect([screen.getByText("3"), screen.getByText("These figures could not be refreshed.")]).toHaveLength(2);
  await pass(1000);
  expect(screen.queryByRole("alert")).toBeNull();
  unmount();
  await vi.advanceTimersByTimeAsync(5000);
  expect(load).toHaveBeenCalledTimes(5);
  vi.useRealTimers();
});
