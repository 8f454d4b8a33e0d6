import { expect, test, vi } from "vitest";
import { loginWithRefreshToken, logoutUser } from "@/data/endpoints/session";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { signOut } from "./sign-out";

vi.mock("@/data/endpoints/session", () => ({
  loginWithRefreshToken: vi.fn(),
  logoutUser: vi.fn(),
}));

test.each([
  ["failed", "Failure"],
  ["refused", "403"],
])("who isn't let go stays signed in (%s)", async (kind, Status) => {
  const stored = { "User-Id": "7", "Auth-Token": "auth", "Refresh-Token": "good", "Client-Id": "5" };
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  vi.mocked(logoutUser).mockResolvedValueOnce({ Status, message: "Not now." });
  expect(await signOut()).toMatchObject({ kind, message: "Not now." });
  expect({ ...localStorage }).toEqual(stored);
});

test("whoever pressed twice stays signed out when the first attempt fails at last", async () => {
  const stored = { applicationId: "16", mobileDeviceId: "push-1", "User-Id": "7", "Refresh-Token": "good" };
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  let fail!: (reason: Error) => void;
  const hanging = new Promise<never>((_, reject) => (fail = reject));
  vi.mocked(logoutUser).mockReturnValueOnce(hanging).mockResolvedValueOnce({ Status: "Success" });
  const first = signOut();
  // No other window renews what is being ended here.
  expect(localStorage.getItem("Refresh-Token")).toBeNull();
  await signOut();
  fail(new RequestFailure("failed", "No answer came."));
  await first;
  // The phone goes on being the same phone.
  expect({ ...localStorage }).toEqual({ applicationId: "16", mobileDeviceId: "push-1" });
  // Else the phone would go on getting the user's notifications.
  const body = { applicationId: "16", MobileDeviceId: "push-1", userId: "7" };
  expect(logoutUser).toHaveBeenLastCalledWith({}, body);
});

test("whoever pressed twice and isn't let go either time stays signed in", async () => {
  const stored = { "User-Id": "7", "Refresh-Token": "good" };
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  let fail!: (reason: Error) => void;
  const hanging = new Promise<never>((_, reject) => (fail = reject));
  vi.mocked(logoutUser)
    .mockReturnValueOnce(hanging)
    .mockResolvedValueOnce({ Status: "Failure", message: "Not now." });
  const first = signOut();
  await signOut();
  fail(new RequestFailure("failed", "No answer came."));
  await first;
  expect({ ...localStorage }).toEqual(stored);
});

test("a sign-in that has run out is renewed once more, so that the platform hears of its end", async () => {
  const stored = { mobileDeviceId: "push-1", "User-Id": "7", "Refresh-Token": "good" };
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  const tokens: (string | null)[] = [];
  vi.mocked(loginWithRefreshToken).mockResolvedValue({ Status: "Success", AuthToken: "new" });
  vi.mocked(logoutUser).mockImplementation(async () => {
    tokens.push(localStorage.getItem("Auth-Token"));
    return { Status: "Success", ...(tokens.length === 1 && { isExpired: true }) };
  });
  await signOut();
  expect(tokens).toEqual([null, "new"]);
  expect({ ...localStorage }).toEqual({ mobileDeviceId: "push-1" });
});
