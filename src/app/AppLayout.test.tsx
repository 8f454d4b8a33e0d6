import { fireEvent, render, screen } from "@testing-library/react";
import { useEffect } from "react";
import { expect, test, vi } from "vitest";
import { press } from "@/kit/fake-user";
import { AppLayout } from "./AppLayout";
// It is loaded when somebody signs in, which on a busy machine takes longer than a test may.
import "./frame/SignedInFrame";
import { signOut } from "./header/sign-out";
import type { SignInProps } from "./sign-in/finish";

vi.mock("./sign-in/LoginPage", () => ({
  default: function SignedInAtOnce({ setLoginFinish }: SignInProps) {
    useEffect(setLoginFinish, [setLoginFinish]);
    return null;
  },
}));
vi.mock("./header/sign-out");
vi.mock("./frame/AppMenuFrame", () => ({ AppMenuFrame: () => "The pages" }));

const open = (access: object, root = {}) => {
  const page = { routes: [], location: { pathname: "/" }, pageProps: {}, setStoreLogin: () => {} };
  const props = { ...page, ...root, access };
  render(<AppLayout {...(props as unknown as AppLayout["props"])} />);
};
const loaded = { enabled_features: [], head_side_object_data: {} };

test.each([
  ["is greeted by some partners before the first page", 1048, "Continue"],
  ["comes to the first page at once elsewhere", 1100, "The pages"],
])("whoever signs in %s", async (_name, vendor_id, first) => {
  open({ ...loaded, vendor_id });
  await screen.findByText(/^(Continue|The pages)$/);
  expect(screen.queryByText(first)).toBeTruthy();
  if (first === "Continue") fireEvent.click(screen.getByText("Continue"));
  await screen.findByText("The pages");
});

test.each([
  ["may not come in", { unauthorised_access_msg: "Not now." }],
  ["can't be told what there is to see", { error_API_msg: "Not now." }],
])("who %s reads why, and may try again or let somebody else sign in", async (_name, refusal) => {
  vi.mocked(signOut).mockResolvedValue({ kind: "failed", message: "Not now, either." });
  localStorage.setItem("Refresh-Token", "refresh-1");
  const root = { getUserAccess: vi.fn(), clearAccess: vi.fn(), history: { push: vi.fn() } };
  open({ ...loaded, ...refusal }, root);
  await screen.findByText("Not now.");
  expect(screen.queryByText("The pages")).toBeNull();
  await press("Try again");
  expect(root.getUserAccess.mock.calls).toEqual([[]]);
  expect(root.clearAccess).not.toHaveBeenCalled();
  await press("Sign in as somebody else");
  expect(localStorage.getItem("Refresh-Token")).toBeNull();
  expect(root.clearAccess).toHaveBeenCalledOnce();
  expect(root.history.push).toHaveBeenCalledWith("/");
});
