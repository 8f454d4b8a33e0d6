import { fireEvent, render, screen } from "@testing-library/react";
import { useEffect } from "react";
import { expect, test, vi } from "vitest";
import { AppLayout } from "./AppLayout";
import type { SignInProps } from "./sign-in/finish";

vi.mock("./sign-in/LoginPage", () => ({
  default: function SignedInAtOnce({ setLoginFinish }: SignInProps) {
    useEffect(setLoginFinish, [setLoginFinish]);
    return null;
  },
}));
vi.mock("./frame/SignedInFrame", () => ({ default: () => "The pages" }));

const open = (access: object) => {
  const props = { access, routes: [], location: { pathname: "/" }, pageProps: {}, setStoreLogin: () => {} };
  render(<AppLayout {...(props as unknown as AppLayout["props"])} />);
};
const loaded = { enabled_features: [], head_side_object_data: {} };

test("some partners greet their customers before the first page", async () => {
  open({ ...loaded, vendor_id: 1048 });
  fireEvent.click(await screen.findByText("Continue"));
  await screen.findByText("The pages");
});

test("everybody else comes to the first page at once", async () => {
  open({ ...loaded, vendor_id: 1100 });
  await screen.findByText("The pages");
});

test("who may not come in reads why, in place of the pages", async () => {
  open({ ...loaded, unauthorised_access_msg: "Your account is suspended." });
  await screen.findByText("Your account is suspended.");
  expect(screen.queryByText("The pages")).toBeNull();
});
