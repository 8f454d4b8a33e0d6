import { expect, test, vi } from "vitest";
import { logoutUser } from "@/data/endpoints/session";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { signOut } from "./sign-out";

vi.mock("@/data/endpoints/session", () => ({ logoutUser: vi.fn() }));

test("whoever pressed twice stays signed out when the first attempt fails at last", async () => {
  const stored = { applicationId: "16", mobileDeviceId: "push-1", "User-Id": "7", "Refresh-Token": "good" };
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  let fail!: (reason: Error) => void;
  const hanging = new Promise<never>((_, reject) => (fail = reject));
  vi.mocked(logoutUser).mockReturnValueOnce(hanging).mockResolvedValueOnce({ Status: "Success" });
  const first = signOut();
  await signOut();
  fail(new RequestFailure("failed", "No answer came."));
  await first;
  expect(localStorage.getItem("Refresh-Token")).toBeNull();
  // Else the phone would go on getting the user's notifications.
  const body = { applicationId: "16", MobileDeviceId: "push-1", userId: "7" };
  expect(logoutUser).toHaveBeenLastCalledWith({}, body);
});
