import { expect, test, vi } from "vitest";
import { getUserProfile, updateUserProfile } from "@/data/endpoints/session";
import { pictureEndingOf } from "@/data/identity-documents";
import { documentStatus, saveSides } from "../documents/profile";
import { addressToSave, goBackUrlOf } from "./rider";

vi.mock("@/data/endpoints/session", () => ({ getUserProfile: vi.fn(), updateUserProfile: vi.fn() }));

const aadhar = { front: "a1", back: "a2" };

test("a side is saved with the stored other one, and not at all when that can't be read", async () => {
  vi.mocked(getUserProfile).mockResolvedValueOnce({ Status: "Failure" });
  await expect(saveSides({ aadhar_back: "new" })).rejects.toThrow("Nothing was saved.");
  expect(updateUserProfile).not.toHaveBeenCalled();

  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success", aadhar });
  vi.mocked(updateUserProfile).mockResolvedValue({ Status: "Success" });
  await saveSides({ aadhar_back: "new" });
  await saveSides({ driving_front: "new" });
  expect(vi.mocked(updateUserProfile).mock.calls).toEqual([
    [{ aadhar: { front: "a1", back: "new" } }],
    [{ driving_licence: { front: "new", back: "" } }],
  ]);
});

test.each([
  [[0xff, 0xd8, 0xff, 0xe0], "jpg"],
  [[0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10], "png"],
  [[0x3c, 0x73, 0x76, 0x67], undefined],
])("a picture's ending follows its content: %j is %s", async (bytes, ending) => {
  expect(await pictureEndingOf(new File([new Uint8Array(bytes)], "me.html.png", { type: "image/png" }))).toBe(
    ending,
  );
});

test.each([
  [{ aadhar, driving_licence: { front: "d1" } }, "present"],
  [{ aadhar, driving_licence: { front: "d1" }, dl_verified: 2 }, "rejected"],
  [{ aadhar: { front: "a1" }, driving_licence: { front: "d1" }, dl_verified: 2 }, "missing"],
])("the documents %j are %s", (profile, status) => expect(documentStatus(profile)).toBe(status));

test.each([
  ["/store/bookings", "/store/bookings"],
  ["//elsewhere.example/store/x", "/store/account"],
  ["/store/../iot-platform", "/store/account"],
])("an edit that was told to return to %s returns to %s", (named, path) =>
  expect(goBackUrlOf(`?goBackUrl=${named}`)).toBe(path),
);

test("an emptied field of the address keeps what is stored", () => {
  const stored = { area: "Aundh", city: "Pune", state: "", pin_code: "411007" };
  expect(addressToSave(stored, { ...stored, pin_code: "" })).toBeUndefined();
  expect(addressToSave(stored, { ...stored, pin_code: "", state: " Goa" })).toEqual({
    ...stored,
    state: "Goa",
  });
});
