import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { pictureEndingOf, uploadSide } from "@/data/identity-documents";
import { showToastsWith } from "@/data/toast";
import { IdentityDocumentUpload } from "./IdentityDocumentUpload";

vi.mock("@/data/identity-documents", { spy: true });

beforeEach(() => void vi.resetAllMocks());

test("each picture is stored as the side that it was chosen for, and a failed one is told", async () => {
  const toast = vi.fn();
  showToastsWith(toast);
  vi.mocked(pictureEndingOf).mockResolvedValueOnce("png").mockResolvedValue("jpg");
  vi.mocked(uploadSide).mockImplementation(async (client_id, side) => ({
    kind: "done",
    reply: `${client_id}/${side}.png`,
  }));
  const updateProfile = vi.fn();
  const { container } = render(<IdentityDocumentUpload client_id={3} updateProfile={updateProfile} />);
  const choose = async (place: number) => {
    const ended = vi.mocked(uploadSide).mock.calls.length + 1;
    const files = [new File(["x"], "picture.png", { type: "image/png" })];
    fireEvent.change(container.querySelectorAll("input[type=file]")[place]!, { target: { files } });
    await waitFor(() => expect(updateProfile.mock.calls.length + toast.mock.calls.length).toBe(ended));
    await waitFor(() => expect(screen.queryByRole("button", { name: /^Wait/ })).toBeNull());
  };
  // Phones take photos as JPEG.
  for (const { accept } of container.querySelectorAll("input")) expect(accept).toBe("image/png,image/jpeg");
  for (const place of [0, 1, 2, 3]) await choose(place);
  const stored = [
    { aadhar_front: "3/aadhar_front.png" },
    { aadhar_back: "3/aadhar_back.png" },
    { driving_front: "3/driving_front.png" },
    { driving_back: "3/driving_back.png" },
  ];
  expect(updateProfile.mock.calls.flat()).toEqual(stored);

  vi.mocked(uploadSide).mockResolvedValue({ kind: "failed", message: "The storage is full" });
  await choose(3);
  // The document itself, and no picture of it.
  vi.mocked(pictureEndingOf).mockResolvedValue(undefined);
  await choose(3);
  expect(toast.mock.calls.map(([, text]) => text)).toEqual([
    "The storage is full",
    "You can only upload .png, .jpg or .jpeg files!",
  ]);
  expect([uploadSide, updateProfile].map((sent) => vi.mocked(sent).mock.calls.length)).toEqual([5, 4]);
});

test.each([
  ["saved where each is saved by itself", true, 1],
  ["dropped where a form would have saved it", false, 0],
])("a picture whose page is left while it is uploaded is %s", async (_, savesAlone, saves) => {
  type Stored = Awaited<ReturnType<typeof uploadSide>>;
  let end = (_stored: Stored) => {};
  vi.mocked(pictureEndingOf).mockResolvedValue("png");
  vi.mocked(uploadSide).mockReturnValue(new Promise<Stored>((resolve) => (end = resolve)));
  const [updateProfile, onBusy] = [vi.fn(), vi.fn()];
  const { container, unmount } = render(
    <IdentityDocumentUpload client_id={3} {...{ savesAlone, updateProfile, onBusy }} />,
  );
  const files = [new File(["x"], "picture.png")];
  fireEvent.change(container.querySelector("input[type=file]")!, { target: { files } });
  await waitFor(() => expect(onBusy.mock.calls).toEqual([[true]]));
  unmount();
  await act(async () => end({ kind: "done", reply: "3/aadhar_front.png" }));
  expect(onBusy.mock.calls).toEqual([[true], [false]]);
  expect(updateProfile).toHaveBeenCalledTimes(saves);
});

test("while a picture is uploaded its progress shows, no other can be chosen, and the page can be left once it takes long", async () => {
  vi.useFakeTimers();
  vi.mocked(pictureEndingOf).mockResolvedValue("png");
  vi.mocked(uploadSide).mockReturnValue(new Promise(() => {}));
  const onBusy = vi.fn();
  const { container } = render(<IdentityDocumentUpload client_id={3} savesAlone onBusy={onBusy} />);
  const files = [new File(["x"], "picture.png")];
  fireEvent.change(container.querySelectorAll("input[type=file]")[2]!, { target: { files } });
  const after = async (seconds: number) => {
    await act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
    return [screen.getByRole("progressbar").ariaValueNow, onBusy.mock.lastCall?.[0]];
  };
  expect(await after(1.3)).toEqual(["28", true]);
  const buttons = [...container.querySelectorAll("button")];
  expect(buttons.map(({ ariaLabel, disabled }) => disabled && ariaLabel)).toEqual([
    "Select File: Aadhaar Card, front",
    "Select File: Aadhaar Card, back",
    "Wait...: Driving License, front",
    "Select File: Driving License, back",
  ]);
  // It is never there before the storage says so.
  expect(await after(30)).toEqual(["98", false]);
  vi.useRealTimers();
});

test("each document has the pictures that are stored for it, to be replaced where there is one", () => {
  const stored = { aadhar: { front: "card.png" }, driving_licence: { back: "licence.png" } };
  const { rerender } = render(<IdentityDocumentUpload client_id={3} {...stored} />);
  const pictures = Array.from(document.images, ({ alt, src }) => `${alt}: ${src.split("/").at(-1)}`);
  expect(pictures).toEqual(["Aadhaar Card, front: card.png", "Driving License, back: licence.png"]);
  const buttons = () => [...document.querySelectorAll("button")].map(({ ariaLabel }) => ariaLabel);
  expect(buttons()).toEqual([
    "Replace: Aadhaar Card, front",
    "Select File: Aadhaar Card, back",
    "Select File: Driving License, front",
    "Replace: Driving License, back",
  ]);
  rerender(<IdentityDocumentUpload client_id={3} {...stored} hideSelect />);
  expect(buttons()).toEqual([]);
});
