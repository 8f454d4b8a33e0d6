import { act, fireEvent, render } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { phone } from "@/phone";
import { IpCameraStreamPlayer } from "./IpCameraStreamPlayer";

/** What a browser plays films with. */
const films = vi.hoisted(() => {
  class Buffer extends EventTarget {
    updating = false;
    /** Seconds that are in memory. */
    kept = [0, 0];
    played: number[] = [];
    constructor(readonly type: string) {
      super();
      films.push(this);
    }
    get buffered() {
      return { length: this.kept[1] ? 1 : 0, start: () => this.kept[0], end: () => this.kept[1] };
    }
    appendBuffer({ byteLength }: ArrayBuffer) {
      this.played.push(byteLength);
      this.updating = true;
    }
    remove(_from: number, to: number) {
      this.kept[0] = to;
      this.updating = true;
    }
    end() {
      this.updating = false;
      this.dispatchEvent(new Event("updateend"));
    }
  }
  const films: Buffer[] = [];
  class Source extends EventTarget {
    static isTypeSupported = (type: string) => type.includes("avc1.640029");
    constructor() {
      super();
      queueMicrotask(() => this.dispatchEvent(new Event("sourceopen")));
    }
    addSourceBuffer = (type: string) => new Buffer(type);
  }
  Object.assign(globalThis, { MediaSource: Source });
  return films;
});

/** The line to the proxy that hands on what cameras send. */
class Line {
  static all: Line[] = [];
  isOpen = true;
  wanted?: { source: string; codecs: string[] };
  onopen?: () => void;
  onmessage?: (message: { data: unknown }) => void;
  onclose?: () => void;
  constructor(readonly address: string) {
    Line.all.push(this);
    queueMicrotask(() => this.onopen?.());
  }
  send(text: string) {
    this.wanted = JSON.parse(text) as Line["wanted"];
  }
  close() {
    this.isOpen = false;
    this.onclose?.();
  }
}

const wait = (seconds: number) => act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
/** The films that are asked for now, and how many were begun. */
const asked = () => [
  Line.all.length,
  ...Line.all.flatMap(({ isOpen, wanted }) => (isOpen ? wanted!.source : [])),
];

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("WebSocket", Line);
  Object.assign(URL, { createObjectURL: () => "blob:film", revokeObjectURL() {} });
  vi.spyOn(HTMLMediaElement.prototype, "load").mockReturnValue();
  Line.all = [];
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const playerOf = (streamLink: string, thumbnail?: string) => (
  <IpCameraStreamPlayer id="film" streamLink={streamLink} thumbnail={thumbnail} />
);

test("a film goes on while its page is drawn anew, makes way for another camera's, and ends with the page", async () => {
  const { container, rerender, unmount } = render(playerOf("rtsp://gate"));
  const video = container.querySelector("video")!;
  const told = () => container.querySelector("output")?.textContent;
  await wait(0);
  expect(Line.all[0]!.wanted).toEqual({ source: "rtsp://gate", codecs: ["avc1.640029"] });
  // Addresses are logged, and the link may hold a password.
  expect(Line.all[0]!.address).toMatch(/^ws:.*\/ip_camera\/stream$/);
  expect(told()).toBe("Connecting to the camera…");
  // It begins by itself, which browsers allow to what makes no noise.
  expect([video.autoplay, video.muted]).toEqual([true, true]);
  await wait(20);
  expect(told()).toBe("No picture from the camera yet. Trying again…");
  fireEvent.loadedData(video);
  expect(told()).toBeUndefined();

  rerender(playerOf("rtsp://gate", "/still.svg"));
  await wait(0);
  expect(asked()).toEqual([1, "rtsp://gate"]);
  expect([video.getAttribute("poster"), video.src]).toEqual(["/still.svg", "blob:film"]);
  rerender(playerOf("rtsp://yard"));
  fireEvent.emptied(video);
  await wait(0);
  expect([told(), ...asked()]).toEqual(["Connecting to the camera…", 2, "rtsp://yard"]);
  unmount();
  await wait(60);
  expect(asked()).toEqual([2]);
});

test("a film whose line breaks or falls silent begins anew, and so does one that nobody has watched for a while", async () => {
  const { container } = render(playerOf("rtsp://gate"));
  vi.spyOn(container.querySelector("video")!, "paused", "get").mockReturnValue(false);
  await wait(0);
  const send = () => {
    const { onmessage } = Line.all.at(-1)!;
    onmessage!({ data: JSON.stringify({ type: "video/mp4" }) });
    onmessage!({ data: new ArrayBuffer(8) });
  };
  Line.all[0]!.close();
  await wait(5);
  expect(asked()).toEqual([2, "rtsp://gate"]);
  send();
  await wait(65);
  expect(asked()).toEqual([3, "rtsp://gate"]);

  const look = (isAway: boolean) => {
    vi.spyOn(document, "hidden", "get").mockReturnValue(isAway);
    fireEvent(document, new Event("visibilitychange"));
  };
  // A glance elsewhere costs no film.
  look(true);
  await wait(20);
  send();
  look(false);
  await wait(0);
  expect(asked()).toEqual([3, "rtsp://gate"]);
  look(true);
  await wait(31);
  send();
  expect(asked()).toEqual([3]);
  look(false);
  await wait(0);
  expect(asked()).toEqual([4, "rtsp://gate"]);
  // Also where the camera has sent nothing meanwhile.
  look(true);
  await wait(31);
  look(false);
  await wait(0);
  expect(asked()).toEqual([5, "rtsp://gate"]);
  // And one that the browser can't play on.
  fireEvent.error(container.querySelector("video")!);
  expect(asked()).toEqual([5]);
  await wait(5);
  expect(asked()).toEqual([6, "rtsp://gate"]);
  // Who has the film in a small window beside other work is watching it.
  Object.assign(document, { pictureInPictureElement: container.querySelector("video") });
  send();
  look(true);
  await wait(31);
  send();
  Object.assign(document, { pictureInPictureElement: null });
  expect(asked()).toEqual([6, "rtsp://gate"]);
});

test("a film is played piece by piece, stays near the present, and keeps no more than half a minute", async () => {
  const { container } = render(playerOf("rtsp://gate"));
  const video = container.querySelector("video")!;
  vi.spyOn(video, "paused", "get").mockReturnValue(false);
  await wait(0);
  const send = (data: unknown) => Line.all[0]!.onmessage!({ data });
  const type = 'video/mp4; codecs="avc1.640029"';
  send(JSON.stringify({ type }));
  for (const length of [1, 2, 3]) send(new ArrayBuffer(length));
  const film = films.at(-1)!;
  expect([film.type, film.played]).toEqual([type, [1]]);
  film.kept = [0, 10];
  film.end();
  expect(film.played).toEqual([1, 2]);
  // Less than two seconds behind, and not beyond what there is.
  expect(video.currentTime).toBeGreaterThan(8);
  expect(video.currentTime).toBeLessThan(10);
  film.kept = [0, 31];
  film.end();
  expect(film.played).toEqual([1, 2]);
  const [from, upto] = film.kept;
  expect(upto! - from!).toBeLessThanOrEqual(30);
  expect(from).toBeLessThan(video.currentTime);
  film.end();
  expect(film.played).toEqual([1, 2, 3]);
  // Who has paused it to study a picture keeps that.
  const { currentTime } = video;
  vi.spyOn(video, "paused", "get").mockReturnValue(true);
  film.kept = [20, 45];
  film.end();
  expect(video.currentTime).toBe(currentTime);
});

test.each([
  [
    "a phone says who is signed in, as its web view has no cookie to send",
    { getCookieString: () => "PHPSESSID=session-1" },
    { s_token: "session-1" },
  ],
  ["a browser leaves that to its cookie", undefined, {}],
])("asking for a camera's film, %s", async (_name, http, told) => {
  if (!http) document.cookie = "PHPSESSID=session-1";
  Object.assign(phone, { http });
  render(playerOf("rtsp://gate"));
  await wait(0);
  document.cookie = "PHPSESSID=; max-age=0";
  Object.assign(phone, { http: undefined });
  expect(Line.all[0]!.wanted).toEqual({ source: "rtsp://gate", codecs: ["avc1.640029"], ...told });
});
