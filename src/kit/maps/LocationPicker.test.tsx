import { useEffect, useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { offered, press, textsOf } from "@/kit/fake-user";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import type { Position } from "./geometry";
import { type ChosenLocation, LocationPicker } from "./LocationPicker";
import type { MapViewProps } from "./MapView";
import { ownPosition } from "./own-position";
import { addressOf, findPlaces, type Place } from "./places";

vi.mock("./own-position");
vi.mock("./places");
vi.mock("./MapView", () => ({
  /** Stays where it is dragged to until it is asked for another view. */
  MapView: ({
    center: { lat, lng },
    zoom,
    turn,
    pins,
    onClick,
    onPinDrop,
  }: MapViewProps & { center: Position }) => {
    const [sight, move] = useState("");
    useEffect(() => move(`${lat}, ${lng}`), [lat, lng, turn]);
    return (
      <>
        <output data-zoom={zoom}>{sight}</output>
        <button type="button" onClick={() => move("elsewhere")}>
          Drag
        </button>
        <button type="button" onClick={() => onClick?.({ lat: 19.07, lng: 72.87 })}>
          Tap
        </button>
        <data>{pins?.map((pin) => `${pin.lat}, ${pin.lng}`)}</data>
        {onPinDrop && (
          <button type="button" onClick={() => onPinDrop(pins![0]!, { lat: -33.87, lng: 151.21 })}>
            Drag the pin
          </button>
        )}
      </>
    );
  },
}));

beforeEach(() => {
  vi.mocked(ownPosition).mockRejectedValue(new Error("Denied"));
  vi.mocked(addressOf).mockResolvedValue(undefined);
});

const stored = { latitude: 12.97, longitude: 77.59, address: "Bengaluru" };

type Handlers = Pick<LocationPicker["props"], "setLocation" | "whilePicking">;

function Page({ setLocation, whilePicking }: Handlers) {
  const [location, change] = useState<ChosenLocation>(stored);
  const set = (chosen: ChosenLocation) => {
    setLocation(chosen);
    change({ ...location, ...chosen });
  };
  return <LocationPicker {...location} setLocation={set} whilePicking={whilePicking} />;
}

/** Picks the user's own place, whose address then waits for the returned function. */
async function pickOwnPlace(setLocation: Handlers["setLocation"], whilePicking?: Handlers["whilePicking"]) {
  let answer!: (address: string | undefined) => void;
  vi.mocked(ownPosition).mockResolvedValue({ lat: 18.52, lng: 73.85 });
  vi.mocked(addressOf).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  render(<Page {...{ setLocation, whilePicking }} />);
  await act(async () => fireEvent.click(screen.getByLabelText("My location")));
  return (address?: string) => act(async () => answer(address));
}

test.each(["Pune", undefined])(
  "a point is handed over together with its address, and a save waits for them: %s",
  async (address) => {
    const setLocation = vi.fn<(change: ChosenLocation) => void>();
    const saved = vi.fn<(location: unknown) => void>();
    const answer = await pickOwnPlace(setLocation, async (picking) => {
      await picking;
      saved(setLocation.mock.lastCall);
    });
    expect(setLocation).not.toHaveBeenCalled();
    await answer(address);
    const chosen = [{ latitude: 18.52, longitude: 73.85, address: address ?? "" }];
    expect([setLocation.mock.calls, saved.mock.calls]).toEqual([[chosen], [[chosen]]]);
  },
);

test("an address that is typed meanwhile goes with the point, and no late one overwrites it", async () => {
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  const answer = await pickOwnPlace(setLocation);
  const typed = "behind the cold store, Pune";
  expect(screen.getByLabelText<HTMLTextAreaElement>("Address").value).toBe("");
  fireEvent.change(screen.getByLabelText("Address"), { target: { value: typed } });
  await answer("Pune, Maharashtra, India");
  expect(setLocation.mock.calls).toEqual([[{ latitude: 18.52, longitude: 73.85, address: typed }]]);
});

test("a point that was picked on the page stays when the full-screen map is opened and cancelled", async () => {
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  const answer = await pickOwnPlace(setLocation);
  fireEvent.click(screen.getByLabelText("Full screen"));
  fireEvent.click(screen.getByRole("button", { name: "Cancel" }));
  await answer("Pune");
  expect(setLocation.mock.calls).toEqual([[{ latitude: 18.52, longitude: 73.85, address: "Pune" }]]);
});

test("coordinates that are typed after a tap in the map stay when the tapped point's address comes", async () => {
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  const answer = await pickOwnPlace(setLocation);
  const latitude = screen.getByLabelText("Enter Latitude");
  fireEvent.change(latitude, { target: { value: "13.1" } });
  fireEvent.blur(latitude);
  await answer("Pune");
  expect(setLocation.mock.calls).toEqual([[{ latitude: "13.1" }]]);
  expect(textsOf("data")).toEqual(["13.1, 77.59"]);
});

test("without a place the map goes to the user's own, also when an address is typed before that is known", async () => {
  let find!: (position: Position) => void;
  vi.mocked(ownPosition).mockReturnValue(new Promise((resolve) => (find = resolve)));
  render(<LocationPicker setLocation={vi.fn<(change: ChosenLocation) => void>()} />);
  fireEvent.change(screen.getByLabelText("Address"), { target: { value: "Gate 4" } });
  await act(async () => find({ lat: 18.52, lng: 73.85 }));
  expect(screen.getByRole("status").textContent).toBe("18.52, 73.85");
  await press("Full screen");
  await press("Cancel");
  expect(textsOf("output")[0]).toBe("18.52, 73.85");
});

test.each([
  ["pointed at", [/My location/, /Tap/]],
  ["taken from the large map", [/Full screen/, /Tap/, /My location/, /Save/]],
])("a place that was %s meanwhile stays when the phone finds its own at last", async (_, buttons) => {
  let find!: (position: Position) => void;
  vi.mocked(ownPosition).mockReturnValue(new Promise((resolve) => (find = resolve)));
  vi.mocked(addressOf).mockImplementation(async ({ lat }) => (lat === 19.07 ? "Mumbai" : "Pune"));
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<LocationPicker {...stored} setLocation={setLocation} />);
  for (const name of buttons) {
    await act(async () => fireEvent.click(screen.getAllByRole("button", { name }).at(-1)!));
  }
  await act(async () => find({ lat: 18.52, lng: 73.85 }));
  expect(setLocation.mock.calls).toEqual([[{ latitude: 19.07, longitude: 72.87, address: "Mumbai" }]]);
});

test("an address that is typed before the phone finds its place stays with that place", async () => {
  let find!: (position: Position) => void;
  vi.mocked(ownPosition).mockReturnValue(new Promise((resolve) => (find = resolve)));
  vi.mocked(addressOf).mockResolvedValue("Pune");
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<Page setLocation={setLocation} />);
  fireEvent.click(screen.getByLabelText("My location"));
  fireEvent.change(screen.getByLabelText("Address"), { target: { value: "Gate 4" } });
  await act(async () => find({ lat: 18.52, lng: 73.85 }));
  expect(setLocation.mock.calls).toEqual([[{ address: "Gate 4" }], [{ latitude: 18.52, longitude: 73.85 }]]);
  // The next place has its own.
  vi.mocked(ownPosition).mockResolvedValue({ lat: 19.07, lng: 72.87 });
  await press("My location");
  expect(setLocation.mock.lastCall).toEqual([{ latitude: 19.07, longitude: 72.87, address: "Pune" }]);
});

test("a dragged pin brings its new place, also south of the equator, and one that is only viewed stays", async () => {
  vi.mocked(addressOf).mockResolvedValue("Sydney");
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  const { rerender } = render(<Page setLocation={setLocation} />);
  await press("Drag the pin");
  expect(setLocation.mock.calls).toEqual([[{ latitude: -33.87, longitude: 151.21, address: "Sydney" }]]);
  expect(textsOf("data")).toEqual(["-33.87, 151.21"]);
  rerender(<LocationPicker {...stored} edit_mode={false} setLocation={setLocation} />);
  expect(screen.queryByText("Drag the pin")).toBeNull();
});

test("the map comes back to the user's own place after it was dragged away", async () => {
  await pickOwnPlace(() => {});
  fireEvent.click(screen.getByText("Drag"));
  expect(screen.getByRole("status").textContent).toBe("elsewhere");
  await act(async () => fireEvent.click(screen.getByLabelText("My location")));
  expect(screen.getByRole("status").textContent).toBe("18.52, 73.85");
});

/** With a clock that stands still. */
async function search(name: string) {
  const field = screen.getByLabelText("Search Location");
  fireEvent.mouseDown(field);
  fireEvent.change(field, { target: { value: name } });
  await act(() => vi.advanceTimersByTimeAsync(400));
}

test("a place that is found by its name is taken with its address, and who finds none reads why", async () => {
  vi.useFakeTimers();
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<Page setLocation={setLocation} />);
  vi.mocked(findPlaces).mockRejectedValueOnce(new Error("No network"));
  await search("Pu");
  screen.getByText("Places could not be loaded");
  vi.mocked(findPlaces).mockResolvedValueOnce([]);
  await search("Pux");
  screen.getByText("No place found");
  vi.mocked(findPlaces).mockResolvedValue([
    { formatted_address: "Purnia, India", lat: 25.78, lng: 87.47 } as Place,
    { formatted_address: "Pune, India", lat: 18.5204303, lng: 73.8567437 } as Place,
  ]);
  await search("Pun");
  expect(vi.mocked(findPlaces).mock.lastCall).toEqual(["Pun"]);
  await act(async () => fireEvent.click(screen.getAllByText("Pune, India").at(-1)!));
  vi.useRealTimers();
  expect(screen.getByLabelText("Search Location")).toHaveProperty("value", "Pune, India");
  const pune = { latitude: 18.52043, longitude: 73.856744, address: "Pune, India" };
  expect(setLocation.mock.calls).toEqual([[pune]]);
  expect(screen.getByRole("status").textContent).toBe("18.5204303, 73.8567437");
});

test("a place that is only viewed stays stored while another is looked at", async () => {
  vi.useFakeTimers();
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<LocationPicker {...stored} edit_mode={false} setLocation={setLocation} />);
  vi.mocked(findPlaces).mockResolvedValue([{ formatted_address: "Pune, India", lat: 18, lng: 73 } as Place]);
  await search("Pune");
  await act(async () => fireEvent.click(screen.getAllByText("Pune, India").at(-1)!));
  vi.useRealTimers();
  expect(screen.getByRole("status").textContent).toBe("18, 73");
  expect(setLocation).not.toHaveBeenCalled();
});

test("only places of the name that stands there are offered, however late others come", async () => {
  vi.useFakeTimers();
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<Page setLocation={setLocation} />);
  const answers: ((places: Place[]) => void)[] = [];
  vi.mocked(findPlaces).mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  const find = (place: number, formatted_address: string) =>
    act(async () => answers[place]!([{ formatted_address, lat: 18, lng: 73 } as Place]));
  await search("Pu");
  await search("Mum");
  await find(0, "Pune, India");
  expect(offered()).toEqual([]);
  await find(1, "Mumbai, India");
  expect(offered()).toEqual(["Mumbai, India"]);
  // Before there is an answer, the list closes.
  await search("Wai");
  await act(async () => fireEvent.click(screen.getAllByText("Mumbai, India").at(-1)!));
  vi.useRealTimers();
  expect(setLocation).not.toHaveBeenCalled();
});

test("the pin stands where somebody has pointed, and goes back when the full-screen map is cancelled", async () => {
  const [before, tapped] = ["12.97, 77.59", "19.07, 72.87"];
  vi.mocked(addressOf).mockResolvedValue("Mumbai");
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<Page setLocation={setLocation} />);
  await press("Full screen");
  await press("Tap");
  expect(textsOf("data").at(-1)).toBe(tapped);
  await press("Cancel");
  expect([textsOf("data")[0], setLocation.mock.calls]).toEqual([before, []]);
  await press("Full screen");
  await press("Tap");
  await press("Save");
  expect(textsOf("data")[0]).toBe(tapped);
  expect(setLocation.mock.calls).toEqual([[{ latitude: 19.07, longitude: 72.87, address: "Mumbai" }]]);
});

test("an order's point is taken from the map, also where no address is found", async () => {
  vi.mocked(addressOf).mockResolvedValue(undefined);
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  const order = { buttonOnly: true, keepsPending: true, tapZoom: 17, okText: "Select" };
  render(<LocationPicker {...order} setLocation={setLocation} />);
  await press("Select from Map");
  await press("Tap");
  // The street is seen at once.
  const map = document.querySelector("output")!;
  expect([map.textContent, map.dataset["zoom"]]).toEqual(["19.07, 72.87", "17"]);
  await press("Cancel");
  // It is still there.
  await press("Select from Map");
  expect(textsOf("data").at(-1)).toBe("19.07, 72.87");
  await press("Select");
  expect(setLocation.mock.calls).toEqual([[{ latitude: 19.07, longitude: 72.87, address: "" }]]);
});

test("without its address a point is taken alone, which is said", async () => {
  vi.mocked(addressOf).mockRejectedValue(new Error("No network"));
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(
    <ThemeProvider>
      <Page setLocation={setLocation} />
    </ThemeProvider>,
  );
  await press("Tap");
  await screen.findByText("The address of this place could not be loaded.");
  expect(setLocation.mock.calls).toEqual([[{ latitude: 19.07, longitude: 72.87 }]]);
  expect(screen.getByLabelText("Address")).toHaveProperty("value", "Bengaluru");
});

test("a phone that can't say where it is tells so, and the stored place stays", async () => {
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<Page setLocation={setLocation} />, { wrapper: ThemeProvider });
  await press("My location");
  await screen.findByText("Unable to fetch your location");
  expect([textsOf("data"), setLocation.mock.calls]).toEqual([["12.97, 77.59"], []]);
});

test("a stored place without an address gets one", async () => {
  vi.mocked(addressOf).mockResolvedValue("Bengaluru");
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<LocationPicker latitude={12.97} longitude={77.59} setLocation={setLocation} />);
  await vi.waitFor(() => expect(setLocation.mock.calls).toEqual([[{ address: "Bengaluru" }]]));
  expect(addressOf).toHaveBeenLastCalledWith({ lat: 12.97, lng: 77.59 });
});

test("typed coordinates are taken, and the map follows them", () => {
  const setLocation = vi.fn<(change: ChosenLocation) => void>();
  render(<Page setLocation={setLocation} />);
  for (const [label, value] of [
    ["Enter Latitude", "13.1"],
    ["Enter Longitude", "-77.4"],
  ] as const) {
    const field = screen.getByLabelText(label);
    fireEvent.change(field, { target: { value } });
    fireEvent.blur(field);
  }
  expect(setLocation.mock.calls).toEqual([[{ latitude: "13.1" }], [{ longitude: "-77.4" }]]);
  expect(screen.getByRole("status").textContent).toBe("13.1, -77.4");
  // The pin.
  expect(textsOf("data")).toEqual(["13.1, -77.4"]);
});

test("who may not change a thing reads where it stands, and sees its street", () => {
  const { container } = render(<LocationPicker {...stored} edit_mode={false} setLocation={vi.fn()} />);
  expect(textsOf(".klvr-location-fields strong")).toEqual(["12.97", "77.59", "Bengaluru"]);
  expect(container.querySelector(".klvr-location-fields input, textarea")).toBeNull();
  const { textContent, dataset } = screen.getByRole("status");
  expect([textContent, dataset["zoom"]]).toEqual(["12.97, 77.59", "16"]);
});
