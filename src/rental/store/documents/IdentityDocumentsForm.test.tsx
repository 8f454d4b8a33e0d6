import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import { getUserProfile, updateUserProfile } from "@/data/endpoints/session";
import { pictureEndingOf, uploadSide } from "@/data/identity-documents";
import type { Outcome } from "@/data/requests/outcome";
import { setStorageItem } from "@/data/storage";
import { showToastsWith } from "@/data/toast";
import { textsOf } from "@/kit/fake-user";
import { IdentityDocumentsForm } from "./IdentityDocumentsForm";

vi.mock("@/data/endpoints/session");
vi.mock("@/data/identity-documents", { spy: true });

beforeEach(() => vi.clearAllMocks());

const choosePicture = (form: HTMLElement) => {
  const picture = new File(["x"], "front.png", { type: "image/png" });
  fireEvent.change(form.querySelector("input[type=file]")!, { target: { files: [picture] } });
  return screen.findByRole("button", { name: /Wait/ });
};

test.each([
  ["is saved when its page is left meanwhile", "7", "7", [[{ aadhar: { front: "a.png", back: "b.png" } }]]],
  ["never goes to the next rider", "8", "8", []],
  ["never goes to who signs in while the profile is read", "7", "8", []],
])("a side that is being uploaded %s", async (_what, afterUpload, afterReading, saved) => {
  let end: (outcome: Outcome<string>) => void = noop;
  vi.mocked(pictureEndingOf).mockResolvedValue("png");
  vi.mocked(uploadSide).mockReturnValue(new Promise((resolve) => (end = resolve)));
  vi.mocked(getUserProfile).mockImplementation(async () => {
    setStorageItem("User-Id", afterReading);
    return { status: "success", aadhar: { front: "", back: "b.png" } };
  });
  vi.mocked(updateUserProfile).mockResolvedValue({ Status: "success" });
  setStorageItem("User-Id", "7");
  const { container, unmount } = render(<IdentityDocumentsForm client_id={3} onBusy={noop} />);
  await choosePicture(container);

  unmount();
  setStorageItem("User-Id", afterUpload);
  end({ kind: "done", reply: "a.png" });
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(vi.mocked(updateUserProfile).mock.calls).toEqual(saved);
});

test("nobody is held by an upload that hangs", async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  vi.mocked(pictureEndingOf).mockResolvedValue("png");
  vi.mocked(uploadSide).mockReturnValue(new Promise(noop));
  const onBusy = vi.fn();
  const { container } = render(<IdentityDocumentsForm client_id={3} onBusy={onBusy} />);
  await choosePicture(container);
  expect(onBusy).toHaveBeenLastCalledWith(true);
  vi.advanceTimersByTime(20_000);
  expect(onBusy).toHaveBeenLastCalledWith(false);
  vi.useRealTimers();
});

test("what the hub has turned down is named until there is a new picture, which a failed upload is not", async () => {
  const toast = vi.fn();
  showToastsWith(toast);
  const stored = {
    ...{ aadhar: { front: "a1", back: "a2" }, driving_licence: { front: "d1", back: "" } },
    ...{ dl_verified: 2, document_remarks: "Blurred" },
  };
  vi.mocked(pictureEndingOf).mockResolvedValue("png");
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success", ...stored });
  vi.mocked(updateUserProfile).mockResolvedValue({ Status: "Success" });
  const { container } = render(<IdentityDocumentsForm client_id={3} stored={stored} onBusy={noop} />);
  const sendLicence = async (outcome: Outcome<string>) => {
    vi.mocked(uploadSide).mockResolvedValueOnce(outcome);
    const picture = new File(["x"], "front.png", { type: "image/png" });
    const [, , front] = container.querySelectorAll("input[type=file]");
    await act(async () => void fireEvent.change(front!, { target: { files: [picture] } }));
    await vi.waitFor(() => expect(screen.queryByRole("button", { name: /Wait/ })).toBeNull());
    const pictures = [...container.querySelectorAll("img")].map((image) => image.getAttribute("src"));
    return [...pictures, ...textsOf(".store-rejection")];
  };
  const rejection = 'Rejected: Driving License ("Blurred")';
  expect(await sendLicence({ kind: "failed", message: "Upload Failed!" })).toEqual([
    ...["a1", "a2", "d1", rejection],
  ]);
  expect(updateUserProfile).not.toHaveBeenCalled();
  vi.mocked(updateUserProfile).mockResolvedValueOnce({ Status: "Failure", message: "Not now." });
  expect(await sendLicence({ kind: "done", reply: "d2" })).toEqual(["a1", "a2", "d1", rejection]);
  expect(toast.mock.lastCall).toEqual(["error", "Not now."]);
  expect(await sendLicence({ kind: "done", reply: "d2" })).toEqual(["a1", "a2", "d2"]);
  expect(toast.mock.lastCall).toEqual(["success", "Document uploaded!"]);
  // Each into the rider's own place.
  expect(vi.mocked(uploadSide).mock.calls.map(([client_id, side]) => [client_id, side])).toEqual(
    Array(3).fill([3, "driving_front"]),
  );
});
