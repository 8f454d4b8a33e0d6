import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getEventsList } from "@/data/endpoints/data";
import { getUserProfile, updateUserPreferences, updateUserProfile } from "@/data/endpoints/session";
import { choose, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";
import { notifyUser } from "@/kit/feedback/notify-user";
import { whenLoaded } from "../frame/when-loaded";
import { AppHeader } from "./AppHeader";
import { signOut } from "./sign-out";
// They are loaded when somebody opens them, which on a busy machine takes longer than a test may.
import "./PreferencesModal";
import "./UserProfileModal";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/session");
vi.mock("@/kit/feedback/notify-user");
vi.mock("./sign-out");

beforeEach(() => {
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  vi.mocked(getEventsList).mockReturnValue(new Promise(noop));
});

const setUserName = vi.fn();
const handleUserNotificationClick = vi.fn();
const onPreferences = vi.fn();

function open(application_id: number, setLogoutState = noop, bannerToBeShown = false) {
  const header = {
    logo: "mills.png",
    vendor_logo: "hire.png",
    company_name: "Mills",
    change_pass_link: "/password",
    logout: true,
    preference: true,
  };
  const props = {
    // She has signed in at another customer than the one whose application it is.
    access: {
      application_id,
      client_id: 9,
      user_name: "Gina",
      user_id: 7,
      user_preferences: { time_format: "12_hr" },
    },
    client_id: 5,
    pageProps: { t: String, bannerToBeShown },
    header,
    setLogoutState,
    setUserName,
    onPreferences,
    handleUserNotificationClick,
  };
  render(<AppHeader {...(props as unknown as AppHeader["props"])} />);
}

test.each([
  ["a customer", 16, [{ client_id: 5, application_id: 16 }]],
  ["a partner, whose customers' events are no news of its own", 17, []],
])("the header names company and user, and counts what happened to %s", (_name, application_id, counted) => {
  vi.mocked(getEventsList).mockClear();
  open(application_id);
  expect(screen.getByRole("banner").textContent).toBe("MillsGina");
  const logos = [...document.querySelectorAll("img")].map((logo) => logo.getAttribute("src"));
  expect(logos).toEqual(["mills.png", "hire.png"]);
  expect(vi.mocked(getEventsList).mock.calls.map(([ids]) => ids)).toEqual(counted);
  // The bell opens the notifications of either.
  handleUserNotificationClick.mockClear();
  fireEvent.click(screen.getByLabelText("Notifications"));
  expect(handleUserNotificationClick).toHaveBeenCalledOnce();
});

test("the header leads to what is the user's own, and to the user's other applications", async () => {
  vi.mocked(getCustomerInfo).mockResolvedValue({
    status: "success",
    contact_details: [
      { contact_id: 6, application_subscribed: [6, 16, 20] },
      { contact_id: 7, application_subscribed: [6, 16] },
    ],
    application_details: [
      { application_id: 16, application_name: "DG Monitoring" },
      { application_id: 6, application_name: "Environment Monitoring" },
      { application_id: 20, application_name: "Temperature Monitoring" },
    ],
  });
  open(16);
  const links = () =>
    [...document.querySelectorAll("a")].map((link) => `${link.textContent}: ${link.getAttribute("href")}`);
  await screen.findByLabelText("Applications");
  await press("Applications");
  expect(links()).toEqual(["Environment Monitoring: /enterprise/5/environment-monitoring/"]);
  await press("Close");
  expect(isDialogOpen()).toBe(false);
  await press("Account of Gina");
  expect(textsOf("[role=menuitem]")).toEqual([
    "preferences",
    "change_password",
    "User Profile",
    "Privacy Policy",
    "logout",
  ]);
  expect(links()).toEqual(expect.arrayContaining(["change_password: /password", "Privacy Policy: /privacy"]));

  const profile = { Status: "Success", FirstName: "Gina", LastName: "Marsh" };
  vi.mocked(getUserProfile).mockResolvedValue(profile);
  vi.mocked(updateUserProfile).mockResolvedValue({ Status: "Success" });
  await press("User Profile");
  await screen.findByText("Gina Marsh");
  await press("Edit Name");
  type("Name", "Gina Moor ");
  await press("Save");
  expect(setUserName.mock.calls).toEqual([["Gina Moor"]]);
  await press("Close");
  expect(isDialogOpen()).toBe(false);
});

test("who reports to a pollution control board is told to stay connected, until that is read", async () => {
  open(16, noop, true);
  screen.getByText(/^Keep your stations connected/);
  await press("Hide");
  expect(screen.queryByText(/^Keep your stations connected/)).toBeNull();
});

test("preferences are saved for the user at the own customer, and hold for the pages", async () => {
  vi.mocked(updateUserPreferences).mockResolvedValue({ status: "success" });
  open(16);
  await press("Account of Gina");
  await press("preferences");
  await screen.findByText(/^12 hours/);
  await choose(/^language/, "Italian");
  await press("ok");
  const ids = { user_id: 7, client_id: 5, application_id: 16 };
  expect(vi.mocked(updateUserPreferences).mock.calls).toEqual([[ids, { language: "it" }]]);
  expect(onPreferences.mock.calls).toEqual([
    [expect.objectContaining({ time_format: "12_hr", language: "it" })],
  ]);
  // It closes by itself after the notice, which is left out here.
  await press("cancel");
  expect(isDialogOpen()).toBe(false);
});

test("without a network a dialog that has yet to be fetched doesn't open, and says why", async () => {
  vi.spyOn(navigator, "onLine", "get").mockReturnValueOnce(false);
  const openDialog = vi.fn();
  await whenLoaded(() => Promise.reject(new TypeError("Failed to fetch")), openDialog);
  expect(openDialog).not.toHaveBeenCalled();
  expect(notifyUser).toHaveBeenLastCalledWith("error", "Unable to load data!", "corner");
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
