import { act, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { sendCameraCommand } from "@/data/endpoints/cameras";
import type { Thing } from "@/data/records";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { CameraView } from "./CameraView";

vi.mock("@/data/endpoints/cameras", () => ({ sendCameraCommand: vi.fn(() => Promise.reject("no")) }));
vi.mock("@/kit/feedback/notify-user");
const browser = vi.hoisted(() => ({ canStream: true }));
vi.mock("./stream", () => browser);
vi.mock("./IpCameraStreamPlayer", () => ({
  IpCameraStreamPlayer: ({ streamLink, thumbnail = "" }: { streamLink: string; thumbnail?: string }) => (
    <output>{streamLink + thumbnail}</output>
  ),
}));

const camera: Thing = { id: 5, name: "Gate", category: 44, thing_details: { stream_url: "rtsp://gate" } };
const station = (thing_details: Thing["thing_details"]): Thing => ({
  id: 9,
  name: "Outlet",
  category: 23,
  thing_details,
});
const show = (thing: Thing, unlisted?: Thing[]) => {
  const totalData = unlisted ? { things: [thing], unlisted } : { things: [thing, camera] };
  return render(<CameraView {...({ thing, totalData } as unknown as SubViewProps)} />);
};

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.resetAllMocks();
  browser.canStream = true;
});
const press = (name: string) => act(() => screen.getByRole("button", { name }).click());
const sent = () => vi.mocked(sendCameraCommand).mock.calls.map(([{ cmd, cam }]) => [cmd, cam]);

it("a press turns the camera that watches the station, and it stops even when the page is left", async () => {
  const { unmount } = show(station({ camera_id: "5", thumbnail: "/still.svg" }));
  // The still stands there until the film has begun.
  expect(screen.getByRole("status").textContent).toBe("rtsp://gate/still.svg");
  press("Left-Up");
  expect(sent()).toEqual([["startTopLeft", "5"]]);
  unmount();
  await vi.advanceTimersByTimeAsync(200);
  expect(sent()[1]).toEqual(["stopTopLeft", "5"]);
  expect(notifyUser).toHaveBeenCalledExactlyOnceWith("error", "The camera could not be moved.", "corner");
});

it("says so when a camera can't be told to stop or the user may not turn it, and nothing when it follows", async () => {
  const done = { status: "success" } as never;
  const command = vi.mocked(sendCameraCommand);
  show(camera);
  const move = async () => {
    vi.mocked(notifyUser).mockClear();
    press("Up");
    await act(() => vi.advanceTimersByTimeAsync(200));
    return vi.mocked(notifyUser).mock.calls.map(([, text]) => text);
  };
  command.mockResolvedValueOnce(done).mockResolvedValueOnce(done);
  expect(await move()).toEqual([]);
  command.mockResolvedValueOnce(done);
  expect(await move()).toEqual(["The camera could not be moved."]);
  const refused = { status: "403", message: "Not yours" } as never;
  command.mockResolvedValueOnce(refused).mockResolvedValueOnce(refused).mockResolvedValueOnce(refused);
  expect(await move()).toEqual(["The camera could not be moved."]);
});

it("each button of the pad moves the camera its own way, as often as it is pressed", async () => {
  show(camera);
  const presses = [
    ["Left-Up", "TopLeft"],
    ["Up", "Up"],
    ["Right-Up", "TopRight"],
    ["Left", "Left"],
    ["Right", "Right"],
    ["Left-Down", "BottomLeft"],
    ["Down", "Down"],
    ["Right-Down", "BottomRight"],
    ["Zoom -", "ZoomOut"],
    ["Zoom +", "ZoomIn"],
    // Once more.
    ["Up", "Up"],
  ] as const;
  for (const [name, word] of presses) {
    press(name);
    await act(() => vi.advanceTimersByTimeAsync(200));
    const moved = sent().filter(([command], place, all) => command !== all[place - 1]?.[0]);
    expect(moved.slice(-2)).toEqual([
      [`start${word}`, 5],
      [`stop${word}`, 5],
    ]);
  }
});

it("a partner, whose list has stations alone, sees what the camera sees", () => {
  show(station({ camera_id: 5 }), [camera]);
  expect(screen.getByRole("status").textContent).toBe("rtsp://gate");
});

it("the middle of the pad starts and stops turning, and stops again after a lost stop", async () => {
  const done = { status: "success" } as never;
  const command = vi.mocked(sendCameraCommand).mockResolvedValueOnce(done);
  command.mockRejectedValueOnce("no").mockRejectedValueOnce("no").mockResolvedValueOnce(done);
  show(camera);
  for (const isTurning of ["true", "true", "false"]) {
    press("Auto Pan");
    await act(async () => {});
    expect(screen.getByRole("button", { name: "Auto Pan" }).ariaPressed).toBe(isTurning);
  }
  expect(sent().map(([word]) => word)).toEqual(["startAutoPan", "stopAutoPan", "stopAutoPan", "stopAutoPan"]);
  // Of the stop that was lost.
  expect(vi.mocked(notifyUser).mock.calls.map(([, text]) => text)).toEqual([
    "The camera could not be moved.",
  ]);
});

it.each<[string, Thing["thing_details"], string, boolean]>([
  ["a still of a camera that is not listed", { camera_id: 6, thumbnail: "/still.svg" }, "", true],
  ["that there is nothing at all", { camera_id: 6 }, "This camera sends no picture.", false],
  ["that the browser plays no films", { camera_id: 5 }, "This browser can't play the camera's film.", true],
])("shows %s", (_, details, text, hasPad) => {
  browser.canStream = false;
  show(station(details));
  expect(screen.queryByRole("img", { name: "Outlet" }) !== null).toBe(text === "");
  expect(document.getElementById("streaming_player")!.textContent).toBe(text);
  expect(screen.queryByRole("button", { name: "Up" }) !== null).toBe(hasPad);
});
