import { act, fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { BoardMessage, NOT_SENT } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { notifyUser } from "@/kit/feedback/notify-user";
import { DDS } from "./DDS";

let socket: FakeSocket;
vi.mock("@/data/settings", () => ({
  settings: {
    IOT_PLATFORM_SOCKET_BASEPATH: "https://devices.test",
    IOT_PLATFORM_SOCKET_RTAPP_BASEPATH: "https://live.test",
  },
}));
vi.mock("@/data/socket/open", () => ({
  // Others would stay silent.
  openNamespaceSocket: (...service: string[]) =>
    service.join() === "https://live.test,industrial-dmd" ? socket : new FakeSocket(),
  closeSocket: () => socket.close(),
}));
vi.mock("@/kit/feedback/notify-user");

const box = () => screen.getByRole<HTMLTextAreaElement>("textbox");
const board = () => screen.getByRole("status").textContent;
/** As a browser takes it: what is longer than the box allows never arrives. */
const type = (value: string) =>
  fireEvent.change(box(), { target: { value: value.slice(0, box().maxLength) } });
const send = () => fireEvent.click(screen.getByText("Send"));
const receive = (name: string, message: object) => act(() => socket.receive(name, message));

beforeEach(() => {
  socket = new FakeSocket();
  render(<DDS client_id={7} />);
  socket.connect();
  receive(BoardMessage.current, { current_message: "Old\\nnews", sent_at: 5 });
});

test("the board of the customer shows what was sent, and what was typed meanwhile stays", () => {
  expect(board()).toBe("Old\nnews");
  type("First");
  send();
  expect(socket.sent).toEqual([
    { name: BoardMessage.getCurrent, payload: { industry_id: 7 } },
    { name: BoardMessage.send, payload: { industry_id: 7, message: "First" } },
  ]);
  type("Second");
  send();
  type("Third");
  // The answers come in the order of the messages.
  for (const shown of ["First", "Second"]) {
    receive(BoardMessage.sent, { status: "success", message: "Done" });
    expect([board(), box().value]).toEqual([shown, "Third"]);
  }
});

test("a message that is refused, or can't go out, is said to be and stays in the box", () => {
  type("Hello");
  send();
  receive(BoardMessage.sent, { status: "failure", message: "No board" });
  socket.drop();
  send();
  expect(vi.mocked(notifyUser).mock.calls.slice(-2)).toEqual([
    ["error", "No board", "corner"],
    ["error", NOT_SENT, "corner"],
  ]);
  expect([board(), box().value]).toEqual(["Old\nnews", "Hello"]);
});

test("a connection that comes back tells what the board shows by then, and answers only what it was sent", () => {
  type("Lost on its way");
  send();
  socket.drop();
  act(() => socket.connect());
  expect(socket.sent.at(-1)).toEqual({ name: BoardMessage.getCurrent, payload: { industry_id: 7 } });
  receive(BoardMessage.current, { current_message: "Somebody else's", sent_at: 9 });
  expect([board(), box().value]).toEqual(["Somebody else's", "Lost on its way"]);
  type("Wear your helmet");
  send();
  receive(BoardMessage.sent, { status: "success", message: "Done" });
  expect([board(), box().value]).toEqual(["Wear your helmet", ""]);
  receive(BoardMessage.current, { current_message: "Of before", sent_at: 0 });
  expect(board()).toBe("No messages sent till now");
});

test("a double press sends one message, and an empty one is sent when it is meant", async () => {
  vi.useFakeTimers();
  const texts = () =>
    socket.sent.flatMap(({ name, payload }) =>
      name === BoardMessage.send ? (payload as { message: string }).message : [],
    );
  type("Gas leak");
  send();
  send();
  receive(BoardMessage.sent, { status: "success", message: "Done" });
  send();
  expect(texts()).toEqual(["Gas leak"]);
  const pass = () => act(() => vi.advanceTimersByTimeAsync(1000));
  await pass();
  send();
  await pass();
  expect(texts()).toEqual(["Gas leak"]);
  fireEvent.click(screen.getByRole("button", { name: "Clear" }));
  expect(texts()).toEqual(["Gas leak", ""]);
  await pass();
  type(" \n");
  send();
  await pass();
  expect(texts()).toEqual(["Gas leak", ""]);
  vi.useRealTimers();
});

test("of a text that is too long, the beginning is taken, and the user is told until it fits", () => {
  type("x".repeat(400));
  expect(screen.queryByRole("alert")).toBeNull();
  type("x".repeat(400) + " and what nobody would read");
  expect(box().value).toBe("x".repeat(400));
  expect(screen.getByRole("alert").textContent).toBe("Maximum 400 characters are allowed in the message");
  type("x".repeat(399));
  expect(screen.queryByRole("alert")).toBeNull();
  type("x".repeat(399) + "🔥");
  expect(box().value).toBe("x".repeat(399));
  // A letter typed into the middle of a full text isn't taken either, and pushes none off its end.
  const [before, after] = ["a".repeat(150), "b".repeat(250)];
  type(before + after);
  fireEvent.change(box(), { target: { value: `${before}!${after}`, selectionEnd: 151 } });
  expect(box().value).toBe(before + after);
});
