import { act, fireEvent, render, screen } from "@testing-library/react";
import { useEffect } from "react";
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { renewalOf, signInAnew } from "@/data/requests/expiry";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { press, type } from "@/kit/fake-user";
import { Asked } from "@/kit/feedback/Asked";
import { AppLayout } from "./AppLayout";
// It is loaded when somebody signs in, which on a busy machine takes longer than a test may.
import "./frame/SignedInFrame";
import { signOut } from "./header/sign-out";
import type { SignInProps } from "./sign-in/finish";

/** The first time somebody is signed in at once, then asked. */
let isAsked = false;
beforeEach(() => void (isAsked = false));
afterEach(() => void vi.useRealTimers());
vi.mock("./sign-in/LoginPage", () => ({
  default: function SignIn({ setLoginFinish, history, execute }: SignInProps) {
    const signIn = () => {
      setLoginFinish();
      execute(5);
    };
    useEffect(() => {
      if (isAsked) return;
      isAsked = true;
      localStorage.setItem("User-Id", "7");
      localStorage.setItem("Client-Id", "3001");
      signIn();
      history.push("/dg-monitoring");
    });
    return (
      <button type="button" onClick={signIn}>
        Sign in
      </button>
    );
  },
}));
vi.mock("./header/sign-out");
/** What the pages ask for, until it is refused for an old sign-in. */
const readings = vi.fn(async () => "The readings");
vi.mock("./frame/AppMenuFrame", () => ({
  AppMenuFrame: () => (
    <>
      <p>The pages</p>
      <Asked ask={readings}>{(text) => text}</Asked>
      <input aria-label="A form" />
    </>
  ),
}));

const open = (access: object, root = {}) => {
  const router = { location: { pathname: "/" }, history: { push: vi.fn(), replace: vi.fn() } };
  const page = { ...router, routes: [], pageProps: {}, setStoreLogin: () => {}, getUserAccess: () => {} };
  const props = { ...page, ...root, access };
  render(<AppLayout {...(props as unknown as AppLayout["props"])} />);
};
const loaded = { enabled_features: [], head_side_object_data: {} };

test.each([
  ["is greeted by some partners before the first page", 1062, "Continue"],
  ["comes to the first page at once elsewhere", 1100, "The pages"],
])("whoever signs in %s", async (_name, vendor_id, first) => {
  open({ ...loaded, vendor_id });
  await screen.findByText(/^(Continue|The pages)$/);
  expect(screen.queryByText(first)).toBeTruthy();
  const logo = screen.queryByAltText("Welcome")?.getAttribute("src");
  expect(logo).toBe(first === "Continue" ? "./images/welcome/corvane-logo.svg" : undefined);
  if (first === "Continue") fireEvent.click(screen.getByText("Continue"));
  await screen.findByText("The pages");
});

test("until it is known what there is to see, nobody sees any page", async () => {
  open({});
  await act(async () => {});
  expect([screen.queryByText("Sign in"), screen.queryByText("The pages")]).toEqual([null, null]);
});

test.each([
  ["may not come in", { unauthorised_access_msg: "Not now." }],
  ["can't be told what there is to see", { error_API_msg: "Not now." }],
])("who %s reads why, and may try again or let somebody else sign in", async (_name, refusal) => {
  vi.mocked(signOut).mockResolvedValue({ kind: "failed", message: "Not now, either." });
  localStorage.setItem("Refresh-Token", "refresh-1");
  const root = { getUserAccess: vi.fn(), clearAccess: vi.fn(), history: { push: vi.fn(), replace: vi.fn() } };
  open({ ...loaded, ...refusal }, root);
  await screen.findByText("Not now.");
  root.getUserAccess.mockClear();
  expect(screen.queryByText("The pages")).toBeNull();
  await press("Try again");
  expect(root.getUserAccess.mock.calls).toEqual([[]]);
  // A network that is back is tried by itself.
  vi.useFakeTimers();
  for (const event of ["offline", "online"]) window.dispatchEvent(new Event(event));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(root.getUserAccess.mock.calls).toEqual([[], []]);
  expect(root.clearAccess).not.toHaveBeenCalled();
  await press("Sign in as somebody else");
  expect(localStorage.getItem("Refresh-Token")).toBeNull();
  expect(root.clearAccess).toHaveBeenCalledOnce();
  expect(root.history.push).toHaveBeenCalledWith("/");
});

test.each([
  ["/", [["/dg-monitoring"]]],
  ["/things/7", []],
])("who signs in at %s is led on only where no page is named", async (pathname, steps) => {
  const history = { push: vi.fn(), replace: vi.fn() };
  open(loaded, { location: { pathname }, history });
  await screen.findByText("The pages");
  expect([history.replace.mock.calls, history.push.mock.calls]).toEqual([steps, []]);
});

test("who signs in again finds the open form as it was, and what had been refused meanwhile; somebody else begins anew", async () => {
  const [clearAccess, getUserAccess] = [vi.fn(), vi.fn()];
  readings.mockRejectedValueOnce(new RequestFailure("failed", "Sign in, please."));
  open({ ...loaded, vendor_id: 1048 }, { clearAccess, getUserAccess });
  // Nobody is greeted twice.
  fireEvent.click(await screen.findByText("Continue"));
  await screen.findByText("Sign in, please.");
  vi.useFakeTimers();
  type("A form", "half done");
  screen.getByLabelText("A form").focus();
  // An open dialog would close, and what is typed there would be gone.
  const keysBelow = vi.fn<(key: string) => void>();
  const hear = ({ key }: KeyboardEvent) => keysBelow(key);
  document.addEventListener("keydown", hear);
  onTestFinished(() => document.removeEventListener("keydown", hear));
  const signInAgainAs = async (user: string) => {
    await act(async () => signInAnew());
    for (const key of ["Escape", "Enter"]) fireEvent.keyDown(screen.getByText("Sign in"), { key });
    expect(keysBelow.mock.lastCall).toEqual(["Enter"]);
    expect(keysBelow).not.toHaveBeenCalledWith("Escape");
    localStorage.setItem("User-Id", user);
    screen.getByText("Sign in").focus();
    // The pages below are out of sight until then.
    expect(document.body.classList.contains("asks-sign-in")).toBe(true);
    await press("Sign in");
    expect(screen.queryByText("Sign in")).toBeNull();
    expect(document.body.classList.contains("asks-sign-in")).toBe(false);
  };
  await signInAgainAs("7");
  expect(screen.getByLabelText("A form")).toHaveProperty("value", "half done");
  expect(document.activeElement).toBe(screen.getByLabelText("A form"));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(screen.queryByText("Sign in, please.")).toBeNull();
  screen.getByText(/The readings/);
  // To hear anew what there is to see would take the pages away.
  expect([clearAccess.mock.calls, getUserAccess.mock.calls]).toEqual([[], [[5]]]);
  await signInAgainAs("8");
  expect([clearAccess.mock.calls, getUserAccess.mock.calls]).toEqual([[[]], [[5], [5]]]);
  // So does the same user at another customer.
  localStorage.setItem("Client-Id", "3002");
  await signInAgainAs("8");
  expect(clearAccess).toHaveBeenCalledTimes(2);
});

test("a rider who has to sign in again does so in the store's own page, and not over it", async () => {
  const clearAccess = vi.fn();
  open(loaded, { clearAccess, isRentalStore: true });
  await screen.findByText("The pages");
  await act(async () => signInAnew());
  expect(screen.queryByText("The pages")).toBeNull();
  screen.getByText("Sign in");
  expect(clearAccess).toHaveBeenCalledOnce();
});

test.each([
  ["signed out", () => localStorage.clear(), [["/"]]],
  ["signed somebody else in", () => localStorage.setItem("User-Id", "8"), []],
])(
  "who comes back to the window stays signed in, but not after having %s in another one",
  async (_, change, steps) => {
    const clearAccess = vi.fn();
    const history = { push: vi.fn(), replace: vi.fn() };
    open(loaded, { clearAccess, location: { pathname: "/things/7" }, history });
    await screen.findByText("The pages");
    await act(async () => window.dispatchEvent(new Event("focus")));
    expect([screen.queryByText("Sign in"), clearAccess.mock.calls]).toEqual([null, []]);
    change();
    await act(async () => window.dispatchEvent(new Event("storage")));
    expect(screen.queryByText("The pages")).toBeNull();
    screen.getByText("Sign in");
    expect(clearAccess).toHaveBeenCalledOnce();
    expect(history.push.mock.calls).toEqual(steps);
    // The next one may not have the page that was open.
    await press("Sign in");
    expect(history.replace.mock.calls).toEqual([["/"]]);
  },
);

test("an expired sign-in is renewed behind the pages, and nobody is asked because a network fails", async () => {
  const stored = { "Auth-Token": "t1", "Refresh-Token": "r1" };
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  vi.stubGlobal("fetch", () => Promise.reject(new TypeError("offline")));
  open(loaded);
  await screen.findByText("The pages");
  const ask = vi.fn();
  const renewed = () => renewalOf({ token: "t1", user: "7" }, ask);
  expect([await renewed(), localStorage.getItem("Auth-Token")]).toEqual(["failed", "t1"]);
  vi.stubGlobal("fetch", async () => Response.json({ Status: "Success", UserId: 7, AuthToken: "t2" }));
  expect([await renewed(), localStorage.getItem("Auth-Token")]).toEqual(["done", "t2"]);
  expect(ask).not.toHaveBeenCalled();
  vi.unstubAllGlobals();
});
