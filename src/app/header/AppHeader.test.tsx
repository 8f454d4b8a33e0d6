import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getEventsList } from "@/data/endpoints/data";
import { notifyUser } from "@/kit/feedback/notify-user";
import { AppHeader } from "./AppHeader";
import { signOut } from "./sign-out";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/data");
vi.mock("@/kit/feedback/notify-user");
vi.mock("./sign-out");

beforeEach(() => {
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  vi.mocked(getEventsList).mockReturnValue(new Promise(noop));
});

function open(application_id: number, setLogoutState = noop) {
  const header = {
    logo: "mills.png",
    vendor_logo: "hire.png",
    company_name: "Mills",
    change_pass_link: "/password",
    logout: true,
    preference: true,
  };
  const props = {
    access: { application_id, user_name: "Gina" },
    client_id: 5,
    pageProps: { t: String },
    header,
    setLogoutState,
  };
  render(<AppHeader {...(props as unknown as AppHeader["props"])} />);
}

test.each([
  ["a customer", 16, 1],
  ["a partner, whose customers' events are no news of its own", 17, 0],
])("the header names company and user, and counts what happened to %s", (_name, application_id, requests) => {
  vi.mocked(getEventsList).mockClear();
  open(application_id);
  expect(screen.getByRole("banner").textContent).toBe("MillsGina");
  const logos = [...document.querySelectorAll("img")].map((logo) => logo.getAttribute("src"));
  expect(logos).toEqual(["mills.png", "hire.png"]);
  expect(getEventsList).toHaveBeenCalledTimes(requests);
});

test("only who is signed out comes to the sign-in page; the others read that they aren't", async () => {
  const setLogoutState = vi.fn();
  open(16, setLogoutState);
  const leave = async () => {
    fireEvent.click(screen.getByLabelText("Account of Gina"));
    const entry = await screen.findByText("logout");
    await act(async () => fireEvent.click(entry));
  };
  vi.mocked(signOut).mockResolvedValueOnce({ kind: "failed", message: "" });
  await leave();
  expect(setLogoutState).not.toHaveBeenCalled();
  expect(notifyUser).toHaveBeenCalledWith(
    "error",
    "You could not be signed out. Please try again.",
    "corner",
  );
  vi.mocked(signOut).mockResolvedValueOnce({ kind: "done", reply: {} });
  await leave();
  expect(setLogoutState).toHaveBeenCalledOnce();
});
