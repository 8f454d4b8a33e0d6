import { act, fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { BoardMessage, NOT_SENT } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { notifyUser } from "@/kit/feedback/notify-user";
import { DDS } from "./DDS";

let socket: FakeSocket;
vi.mock("@/data/socket/open", () => ({
  openNamespaceSocket: () => socket,
  closeSocket: () => socket.close(),
}));
vi.mock("@/kit/feedback/notify-user");

const box = () => screen.getByRole<HTMLTextAreaElement>("textbox");
const board = () => screen.getByRole("status").textContent;
const type = (value: string) => fireEvent.change(box(), { target: { value } });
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
  receive(BoardMessage.sent, { status: "success", message: "Done" });
  expect([board(), box().value]).toEqual(["First", "Second"]);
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
  vi.useRealTimers();
});

test("of a text that is too long, the beginning is taken", () => {
  type("x".repeat(400));
  expect(screen.queryByRole("alert")).toBeNull();
  type("x".repeat(400) + "y");
  expect(box().value).toBe("x".repeat(400));
  expect(screen.getByRole("alert").textContent).toMatch("Maximum 400");
  type("x".repeat(399) + "🔥");
  expect(box().value).toBe("x".repeat(399));
});
