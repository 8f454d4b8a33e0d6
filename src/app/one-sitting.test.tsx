import { act, render, screen } from "@testing-library/react";
import type { ReactNode } from "react";
import { createMemoryRouter, RouterProvider } from "react-router";
import { expect, test, vi } from "vitest";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getStoreItemGroups } from "@/data/endpoints/rental";
import * as session from "@/data/endpoints/session";
import { getClientThingsList } from "@/data/endpoints/things";
import { press, type } from "@/kit/fake-user";
import { App } from "./App";
// They are loaded when somebody comes to them, which on a busy machine takes longer than a test may.
import "./frame/SignedInFrame";
import "./sign-in/StoreLoginForm";
import "@/rental/store/account/AccountDetails";
import "@/rental/store/home/Home";
import { t } from "./texts/t";
import { hasLeft, withRouter } from "./with-router";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/session");
vi.mock("@/data/endpoints/things");
vi.mock("./frame/AppMenuFrame", () => ({ AppMenuFrame: (props: { children: ReactNode }) => props.children }));

test("a rider who signs out of the store comes to its sign-in, and from there back to the store", async () => {
  window.scrollTo = () => {};
  const signedIn = { Status: "Success", RefreshToken: "r", AuthToken: "a", UserId: 7, ClientId: 3 };
  vi.mocked(session.loginWithRefreshToken).mockResolvedValue(signedIn);
  vi.mocked(session.loginUser).mockResolvedValue(signedIn);
  vi.mocked(session.checkUserAccount).mockResolvedValue({ status: "success", user_exist: true });
  vi.mocked(session.sendLoginOtp).mockResolvedValue({ status: "success" });
  vi.mocked(session.getUserProfile).mockResolvedValue({ Status: "Success", FirstName: "Noor" });
  vi.mocked(session.getApplicationDetails).mockResolvedValue({
    status: "success",
    application_id: 16,
    client_id: 3,
    logged_in_user_client_id: 3,
    vendor_id: 2067,
  });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [] });
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  vi.mocked(getStoreItemGroups).mockResolvedValue({
    status: "success",
    groups: [{ id: 21, name: "Zip City" }],
  });
  localStorage.setItem("package_name", "com.zipparo");
  // An earlier sign-in has left these.
  for (const [key, value] of Object.entries({ "Refresh-Token": "r", "User-Id": "7", "Client-Id": "3" }))
    localStorage.setItem(key, value);

  const Root = withRouter(App, (...shown): boolean => hasLeft(router, ...shown));
  const router = createMemoryRouter([{ path: "*", element: <Root t={t} /> }]);
  render(<RouterProvider router={router} />);
  await screen.findByText("Zip City");
  await act(() => router.navigate("/store/account"));
  await screen.findByText("Noor");

  const logOut = async (reply: object) => {
    vi.mocked(session.logoutUser).mockResolvedValueOnce(reply);
    await press("Yes");
  };
  await press("Log Out");
  await logOut({ Status: "Failure", message: "Not now." });
  screen.getByText("Not now.");
  screen.getByText("Noor");
  await logOut({ Status: "Success" });
  expect(screen.queryByText("Noor")).toBeNull();
  // Of the rider nothing stays on the phone.
  expect({ ...localStorage }).toEqual({ package_name: "com.zipparo" });

  type("Enter your phone number", "9800000009");
  await press("Proceed");
  type("Digit 1", "123456");
  await screen.findByText("Zip City");
  expect(router.state.location.pathname).toBe("/store/home");
});
