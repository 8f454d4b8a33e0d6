import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { StrictMode } from "react";
import { beforeEach, describe, expect, test, vi } from "vitest";
import * as session from "@/data/endpoints/session";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { phone } from "@/phone";
import { forgetSignIn } from "./finish";
import LoginPage from "./LoginPage";

vi.mock("@/data/endpoints/session");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/settings", async (original) => {
  const { settings } = await original<typeof import("@/data/settings")>();
  return { settings: { ...settings, QUENBY_FORGOT_PASSWORD_URL: "/quenby/forgot" } };
});

const { checkUserAccount, loginUser, loginWithRefreshToken, sendLoginOtp, signUpUser, verifySignupOtp } =
  vi.mocked(session);

const root = {
  history: { push: vi.fn() },
  setLoginFinish: vi.fn(),
  execute: vi.fn(),
  setUnauthorisedAccess: vi.fn(),
};

const signedIn = { Status: "Success", AuthToken: "auth-2", UserId: 7, UserName: "Gina", ClientId: 3001 };

const settle = (time = 0) => act(() => vi.advanceTimersByTimeAsync(time));
const press = async (name: string) => {
  fireEvent.click(screen.getByRole("button", { name }));
  await settle();
};
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

async function open(stored: Record<string, string> = {}) {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  render(
    <StrictMode>
      <LoginPage {...root} />
    </StrictMode>,
  );
  await settle();
}

async function enter(identifier: string) {
  type("Email or Mobile", identifier);
  await press("Next");
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
  checkUserAccount.mockResolvedValue({ status: "success", user_exist: true, is_password: true });
  sendLoginOtp.mockResolvedValue({ status: "success" });
  vi.mocked(session.getApplicationDetails).mockResolvedValue({ status: "success" } as object);
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success" } as object);
  vi.mocked(getVendorThingsList).mockResolvedValue({ status: "success" } as object);
  loginUser.mockResolvedValue({ ...signedIn, ApplicationId: 17 });
});

test("a stored refresh token signs in once, without a form, and keeps what the reply leaves out", async () => {
  loginWithRefreshToken.mockResolvedValue({ ...signedIn, ApplicationId: 6 });
  const posted = vi.spyOn(window, "postMessage");
  await open({ "Refresh-Token": "refresh-1", "User-Id": "7" });

  expect(loginWithRefreshToken).toHaveBeenCalledOnce();
  const head = { "Api-Key": import.meta.env["APP_SIGN_IN_API_KEY"], "Refresh-Token": "refresh-1" };
  expect(loginWithRefreshToken.mock.calls[0]![0]).toEqual(head);
  expect({ ...localStorage }).toEqual({
    ...{ "Refresh-Token": "refresh-1", "Auth-Token": "auth-2", "User-Id": "7", "User-Name": "Gina" },
    ...{ "Client-Id": "3001", "Application-Id": "6" },
  });
  expect(root.setLoginFinish).toHaveBeenCalledOnce();
  // The phone's shell tells the platform where the user's notifications go from now on.
  expect(posted.mock.calls).toEqual([[{ type: "signedin" }, "/"]]);
  expect(root.history.push).toHaveBeenCalledWith("/environment-monitoring");
  expect(root.execute).toHaveBeenCalledOnce();
});

test.each([
  ["refused", () => Promise.resolve({ Status: "Failure", message: "Please sign in again." }), null],
  ["out of reach", () => Promise.reject("Unable to load data!"), "Unable to load data!"],
  ["silent", () => new Promise<never>(() => {}), "Unable to load data!"],
])("the form shows when the platform is %s", async (_, answer, message) => {
  loginWithRefreshToken.mockImplementation(answer);
  await open({ "Refresh-Token": "refresh-1" });
  await settle(20_000);
  expect(screen.getByRole("button", { name: "Next" })).toBeTruthy();
  expect(screen.queryByRole("alert")?.textContent ?? null).toBe(message);
  // Only where another try may help. It isn't known whose sign-in it is.
  expect(screen.queryByText(/^Try again/)?.textContent).toBe(message ? "Try again" : undefined);
  expect(localStorage.getItem("Refresh-Token")).toBe("refresh-1");
});

test("whoever blocks cookies reads that nobody can be signed in without them", async () => {
  const storage = vi.spyOn(window, "localStorage", "get").mockImplementation(() => {
    throw new DOMException("Access is denied for this document.", "SecurityError");
  });
  await open();
  expect(screen.getByRole("alert").textContent).toContain("allow them");
  storage.mockRestore();
});

test.each([
  ["as soon as it is back", () => void window.dispatchEvent(new Event("online"))],
  ["when the phone is taken out again", () => void fireEvent(document, new Event("resume"))],
  ["after a while", () => settle(10_000)],
])("who starts without a network is signed in %s, without a press", async (_, wait) => {
  loginWithRefreshToken.mockRejectedValueOnce("Unable to load data!").mockResolvedValue(signedIn);
  await open({ "Refresh-Token": "refresh-1", "User-Id": "7" });
  expect(root.setLoginFinish).not.toHaveBeenCalled();
  await wait();
  await settle();
  expect(root.setLoginFinish).toHaveBeenCalledOnce();
});

test("somebody else who signs in by hand isn't overtaken by the earlier sign-in, which can be gone back to", async () => {
  loginWithRefreshToken.mockRejectedValueOnce("Unable to load data!").mockResolvedValue(signedIn);
  checkUserAccount.mockRejectedValueOnce("Unable to load data!");
  await open({ "Refresh-Token": "refresh-1", "User-Id": "7", "User-Name": "Gina" });
  await enter("rhea@demo.example");
  await settle(20_000);
  fireEvent(document, new Event("resume"));
  await press("Next");
  expect(screen.getByLabelText("Password")).toBeTruthy();
  expect(loginWithRefreshToken).toHaveBeenCalledOnce();
  await press("Back");
  await press("Try again as Gina");
  expect(root.setLoginFinish).toHaveBeenCalledOnce();
});

test.each([
  ["the platform", "", "Email or Mobile", "Next"],
  ["the store", "com.zipparo", "Enter your phone number", "Proceed"],
])(
  "who signs in by hand at %s while an earlier sign-in hangs isn't taken into the earlier account",
  async (_, package_name, identifier, next) => {
    await import("./StoreLoginForm");
    let answer = (_: object) => {};
    loginWithRefreshToken.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    await open({ "Refresh-Token": "refresh-1", "User-Id": "7", package_name });
    await settle(20_000);
    type(identifier, "9800000001");
    await press(next);
    answer(signedIn);
    await settle();
    expect([root.setLoginFinish.mock.calls, root.history.push.mock.calls]).toEqual([[], []]);
  },
);

test.each([
  ["9800000001", "password", { mobile_no: "+919800000001", password: "secret" }],
  ["\u202A+91 98000\u201100001\u202C", "password", { mobile_no: "+919800000001", password: "secret" }],
  ["9800000001", "code", { mobile_no: "+919800000001", otp: 12345 }],
  ["gina@demo.example", "password", { email_id: "gina@demo.example", password: "secret" }],
  ["gina@demo.example", "code", { email_id: "gina@demo.example", otp: 12345 }],
])("%s signs in by %s", async (identifier, secret, sent) => {
  vi.spyOn(phone, "getPushToken").mockResolvedValue("push-1");
  await open({ mobileDeviceOS: "1", package_name: "live.quenby" });
  expect(screen.getByText("Forgot Password ?").getAttribute("href")).toBe("/quenby/forgot");
  await enter(identifier);
  const isMobile = "mobile_no" in sent;
  if (secret === "code") {
    if (!isMobile) {
      // Who has tried a password first may do without one.
      type("Password", "secert");
      await press("Login with OTP");
    }
    await press("Send OTP");
    // Number pads have the digits of the keyboard's language.
    type("OTP", isMobile ? "0123४५" : "012345 is your OTP for the next 10 minutes.");
  } else {
    if (isMobile) await press("Use password");
    type("Password", "secret");
  }
  await press("Login");

  expect(loginUser).toHaveBeenCalledWith(
    { "Api-Key": import.meta.env["APP_QUENBY_SIGN_IN_API_KEY"], "app-id": 2 },
    { ...sent, source: "mobile", source_id: 2, MobileDeviceId: "push-1", MobileDeviceOS: "1" },
  );
  expect(localStorage.getItem("mobileDeviceId")).toBe("push-1");
  expect(root.history.push).toHaveBeenCalledWith("/iot-platform");
});

test.each([
  ["the platform", "", ["Kelvra"], true],
  ["a partner with a platform of its own", "live.quenby", ["Quenby: Login", "Quenby"], false],
  ["a partner who names the maker", "com.pellmora.app", ["Pellmora: Login", "Kelvra"], true],
])(
  "the phone application of %s signs people in under its own name",
  async (_, package_name, names, isTold) => {
    await open({ package_name, "App-Version": "4.2.0" });
    screen.getByText("Version 4.2.0");
    expect(screen.getAllByRole("img").map((logo) => logo.getAttribute("alt"))).toEqual(names);
    expect(screen.queryByText("Powered By Kelvra") !== null).toBe(isTold);
  },
);

test("on its first start the store's phone application has the store's sign-in once the phone has said which it is, and at once from then on", async () => {
  await import("./StoreLoginForm");
  await open();
  expect(screen.queryByLabelText("Enter your phone number")).toBeNull();
  const say = (name: string) =>
    act(async () => window.dispatchEvent(new MessageEvent("message", { data: { type: "package", name } })));
  await say("com.zipparo");
  await settle();
  expect(screen.queryByLabelText("Enter your phone number")).not.toBeNull();
  cleanup();
  // The phone hasn't said it yet.
  await say("");
  await open();
  expect(screen.queryByLabelText("Enter your phone number")).not.toBeNull();
});

test("a number of another country is completed with its code, and a forgotten password is renewed outside", async () => {
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  await open();
  type("Email or Mobile", "7700900123");
  screen.getByText("United Kingdom +44");
  type("Country", "gb");
  expect(document.querySelector("#country_code")!.textContent).toBe("+44");
  await press("Next");
  expect(checkUserAccount).toHaveBeenCalledWith({ mobile_no: "+447700900123" });
  screen.getByText("+447700900123");
  fireEvent.click(screen.getByText("Forgot Password ?"));
  expect(openOutside.mock.calls).toEqual([[expect.stringMatching(/\/accounts\/forgot$/)]]);
  // It is kept for the next sign-in.
  cleanup();
  await open();
  type("Email or Mobile", "8765550123");
  expect(screen.getByLabelText("Country")).toHaveProperty("value", "gb");
  type("Country", "in");
});

test("codes can be asked for after 15, 20 and 30 seconds, and no more after the third", async () => {
  checkUserAccount.mockResolvedValue({ status: "success", is_password: false });
  await open();
  await enter("9800000001");
  for (const pause of [15, 20]) {
    expect(screen.getByText(`Resend in : ${pause}s`)).toBeTruthy();
    expect(screen.getByText("OTP sent successfully!")).toBeTruthy();
    await settle(pause * 1000);
    expect(screen.getByText("Resend in : 00s")).toBeTruthy();
    await settle(1000);
    expect(screen.queryByText("OTP sent successfully!")).toBeNull();
    await press("Resend OTP");
  }
  expect(screen.getByText("Resend in : 30s")).toBeTruthy();
  await settle(31_000);
  expect(screen.queryByText(/Resend/)).toBeNull();
  const request = [{ mobile_no: "+919800000001" }, { purpose: "LOGIN" }];
  expect(sendLoginOtp.mock.calls).toEqual([request, request, request]);
});

test("Next has one code sent however often it is pressed, until the answer seems lost", async () => {
  checkUserAccount
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValue({ status: "success", is_password: false });
  sendLoginOtp.mockReturnValue(new Promise(() => {}));
  await open();
  await enter("9800000001");
  // The keyboard of a phone would come up with the field.
  expect(document.activeElement).toBe(document.body);
  await press("Next");
  expect(screen.getByRole("alert")).toBeTruthy();
  await press("Next Signing in");
  expect(sendLoginOtp).toHaveBeenCalledOnce();
  await settle(20_000);
  await press("Try again");
  expect(sendLoginOtp).toHaveBeenCalledTimes(2);
});

test("while a code is on its way no other is sent, but the way back is open", async () => {
  sendLoginOtp.mockReturnValue(new Promise(() => {}));
  await open();
  await enter("9800000001");
  await press("Send OTP");
  expect(screen.queryByRole("button", { name: "Send OTP" })).toBeNull();
  expect(screen.getByLabelText("Signing in")).toBeTruthy();
  await press("Back");
  await press("Next");
  await press("Send OTP");
  expect(sendLoginOtp).toHaveBeenCalledTimes(2);
});

test("who comes back to the window finds what was typed, and needs no form after signing in in another one", async () => {
  await open();
  type("Email or Mobile", "gina@demo");
  window.dispatchEvent(new Event("focus"));
  await settle();
  expect(screen.getByLabelText("Email or Mobile")).toHaveProperty("value", "gina@demo");
  loginWithRefreshToken.mockResolvedValue({ ...signedIn, ApplicationId: 17 });
  localStorage.setItem("Refresh-Token", "refresh-7");
  window.dispatchEvent(new Event("storage"));
  await settle();
  expect(loginWithRefreshToken.mock.calls).toEqual([
    [expect.objectContaining({ "Refresh-Token": "refresh-7" })],
  ]);
  expect(root.setLoginFinish).toHaveBeenCalledOnce();
  expect(root.history.push).toHaveBeenCalledWith("/iot-platform");
});

test("who is at the pages stays there when somebody signs in in another window", async () => {
  await open();
  cleanup();
  localStorage.setItem("Refresh-Token", "refresh-7");
  window.dispatchEvent(new Event("storage"));
  await settle();
  expect([loginWithRefreshToken.mock.calls, root.history.push.mock.calls]).toEqual([[], []]);
});

test.each([
  ["", "Email or Mobile", "Next"],
  ["com.zipparo", "Enter your phone number", "Proceed"],
])("whoever wants another code too early isn't left waiting %s", async (package_name, identifier, next) => {
  await import("./StoreLoginForm");
  checkUserAccount.mockResolvedValue({ status: "success", user_exist: true, is_password: false });
  let answer = (_: object) => {};
  loginUser.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await open({ package_name });
  type(identifier, "9800000001");
  await press(next);
  await settle(16_000);
  type(package_name ? "Digit 1" : "OTP", "123456");
  if (!package_name) await press("Login");
  await press("Resend OTP");
  expect(screen.getByLabelText("Signing in")).toBeTruthy();
  answer({ Status: "Failure", message: "The OTP is not right." });
  await settle();
  expect(screen.getByRole("alert").textContent).toBe("The OTP is not right.");
  expect(screen.queryByLabelText("Signing in")).toBeNull();
});

test.each([
  ["the platform", "", "Email or Mobile", "Next", "OTP"],
  ["the store", "com.zipparo", "Enter your phone number", "Proceed", "Digit 1"],
])(
  "at the door of %s a typed code stays until another one is sent, and is gone for another number",
  async (_, package_name, identifier, next, field) => {
    await import("./StoreLoginForm");
    checkUserAccount.mockResolvedValue({ status: "success", user_exist: true, is_password: false });
    await open({ package_name });
    type(identifier, "9800000001");
    await press(next);
    await settle(16_000);
    const typed = () => screen.getByLabelText<HTMLInputElement>(field).value;
    type(field, "5");
    sendLoginOtp.mockResolvedValueOnce({ status: "failure", message: "Not now" });
    await press("Resend OTP");
    expect(typed()).toBe("5");
    let answer = (_: object) => {};
    sendLoginOtp.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    await press("Resend OTP");
    expect(typed()).toBe("");
    // On a slow network the new code is there before the answer.
    type(field, "7");
    answer({ status: "success" });
    await settle();
    expect(typed()).toBe("7");
    fireEvent.click(screen.getAllByRole("button", { name: "Back" })[0]!);
    type(identifier, "9800000002");
    await press(next);
    expect(typed()).toBe("");
    const sent = ["01", "01", "01", "02"].map((end) => [
      { mobile_no: `+9198000000${end}` },
      { purpose: "LOGIN" },
    ]);
    expect(sendLoginOtp.mock.calls).toEqual(sent);
  },
);

test("a failed sign-in gives the button back with the reason, which stands there until something else is typed", async () => {
  await open();
  await enter("gina");
  screen.getByText("Please enter a valid email!");
  type("Email or Mobile", "gina@demo.example");
  expect(screen.queryByText("Please enter a valid email!")).toBeNull();
  await press("Next");
  // Whoever types on types the password.
  expect(document.activeElement).toBe(screen.getByLabelText("Password"));
  await press("Login");
  expect(screen.getByRole("alert").textContent).toBe("Please fill password!");

  // For another user another password is typed.
  type("Password", "secert");
  await press("Back");
  await press("Next");
  expect(screen.getByLabelText("Password")).toHaveProperty("value", "");
  type("Password", "secret");
  loginUser.mockRejectedValueOnce("Unable to load data!");
  await press("Login");
  expect(screen.getByRole("alert").textContent).toBe("Unable to load data!");

  // Whoever wants no notifications has no token.
  vi.spyOn(phone, "getPushToken").mockRejectedValueOnce(new Error("no token"));
  loginUser.mockResolvedValueOnce({ ...signedIn, ApplicationId: 17, RefreshToken: "refresh-2" });
  await press("Login");
  expect(loginUser.mock.lastCall![1]).toMatchObject({ MobileDeviceId: null });
  expect(loginUser.mock.lastCall![0]).toEqual({
    "Api-Key": import.meta.env["APP_SIGN_IN_API_KEY"],
    "app-id": 2,
  });
  expect(root.setLoginFinish).toHaveBeenCalledOnce();
  // The next start goes on with it.
  expect({ ...localStorage }).toEqual({
    "Refresh-Token": "refresh-2",
    "Auth-Token": "auth-2",
    "User-Id": "7",
    "User-Name": "Gina",
    "Client-Id": "3001",
    "Application-Id": "17",
  });
});

describe("whoever is refused reads the platform's reason at every step, and goes on from there", () => {
  const refusal = (message: string) => ({ Status: "Failure", status: "failure", message });
  const told = () => screen.getByRole("alert").textContent;

  test("by a code or a password", async () => {
    checkUserAccount.mockResolvedValueOnce(refusal("Nobody is known by this number."));
    sendLoginOtp.mockResolvedValueOnce(refusal("Too many codes."));
    await open();
    await enter("9800000001");
    expect(told()).toBe("Nobody is known by this number.");
    await press("Next");
    await press("Send OTP");
    expect(told()).toBe("Too many codes.");
    await press("Send OTP");
    expect(told()).toBe("OTP sent successfully!");
    // Only that goes once another code can be asked for.
    await press("Login");
    await settle(16_000);
    expect(told()).toBe("Please fill OTP!");
    sendLoginOtp.mockResolvedValueOnce(refusal("Not so soon."));
    await press("Resend OTP");
    expect(told()).toBe("Not so soon.");
    await press("Use password");
    type("Password", "secert");
    loginUser.mockResolvedValueOnce(refusal("The password is not right."));
    await press("Login");
    expect(told()).toBe("The password is not right.");
    // The service has two names for its reason.
    loginUser.mockResolvedValueOnce({ Status: "Failure", Message: "Only one more try." } as object);
    await press("Login");
    expect(told()).toBe("Only one more try.");
    type("Password", "secret");
    await press("Login");
    expect(root.history.push).toHaveBeenCalledWith("/iot-platform");
  });

  test("a new rider of the store, whose account is there in the end", async () => {
    await import("./StoreLoginForm");
    const typedCode = () => screen.getAllByLabelText<HTMLInputElement>(/^Digit/).map(({ value }) => value);
    checkUserAccount.mockResolvedValue({ status: "failure", user_exist: false });
    sendLoginOtp.mockResolvedValueOnce(refusal("Too many codes."));
    await open({ package_name: "com.zipparo" });
    type("Enter your phone number", "980000000");
    await press("Proceed");
    expect(told()).toBe("Please enter a valid mobile number!");
    type("Enter your phone number", "9800000009");
    await press("Proceed");
    expect(told()).toBe("Too many codes.");
    await press("Proceed");
    expect(told()).toBe("OTP sent successfully!");
    await settle(16_000);
    sendLoginOtp.mockResolvedValueOnce(refusal("Not so soon."));
    await press("Resend OTP");
    expect(told()).toBe("Not so soon.");
    // Only such a code confirms a new number.
    const forSignUp = [{ mobile_no: "+919800000009" }, { purpose: "SIGNUP" }];
    expect(sendLoginOtp.mock.calls).toEqual([forSignUp, forSignUp, forSignUp]);
    verifySignupOtp.mockResolvedValueOnce(refusal("The OTP is not right."));
    type("Digit 1", "111111");
    await settle();
    expect([told(), ...typedCode()]).toEqual(["The OTP is not right.", "", "", "", "", "", ""]);

    verifySignupOtp.mockResolvedValue({ status: "success", token: "sign-up-1" });
    type("Digit 1", "123456");
    await settle();
    type("Name*", " ");
    type("Email Address*", "rhea@demo");
    fireEvent.click(screen.getByRole("checkbox"));
    await press("Create Account");
    expect(told()).toBe("Please fill name field!");
    type("Name*", "Rhea");
    await press("Create Account");
    expect(told()).toBe("Please enter a valid email!");
    type("Email Address*", "rhea@demo.example");
    signUpUser.mockResolvedValue(refusal("This address is taken."));
    await press("Create Account");
    expect(told()).toBe("This address is taken.");
    expect(screen.getByLabelText("Name*")).toHaveProperty("value", "Rhea");
    expect(screen.getByLabelText("Email Address*")).toHaveProperty("value", "rhea@demo.example");

    await settle(4000);
    // The answer that told of the account was lost.
    checkUserAccount.mockResolvedValue({ status: "success", user_exist: true });
    await press("Create Account");
    expect(told()).toContain("Your account is there already.");
    await press("Proceed");
    expect(sendLoginOtp).toHaveBeenLastCalledWith({ mobile_no: "+919800000009" }, { purpose: "LOGIN" });
    type("Digit 1", "012345");
    await settle();
    expect(loginUser).toHaveBeenLastCalledWith(
      { "Api-Key": import.meta.env["APP_SIGN_IN_API_KEY"], "app-id": 2 },
      {
        ...{ mobile_no: "+919800000009", otp: 12345, source: "mobile", source_id: 2 },
        ...{ MobileDeviceId: null, MobileDeviceOS: null },
      },
    );
    expect(root.history.push).toHaveBeenCalledWith("/store/home");
  });
});

test("the answer to an identifier that has been changed since is dropped", async () => {
  let answer = (_: object) => {};
  checkUserAccount.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await open();
  await enter("9800000001");
  type("Email or Mobile", "9800000002");
  answer({ status: "success", is_password: true });
  await settle();
  expect(screen.getByRole("button", { name: "Next" })).toBeTruthy();
});

test.each([
  [18, "/dg-monitoring"],
  [67, "/dg-monitoring/map-view"],
  [74, "/dg-monitoring/map-view"],
  [76, "/dg-monitoring/map-view"],
  [undefined, undefined],
])("with things of category %s the user lands at %s", async (category, path) => {
  const things = category ? [{ category }] : [];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things } as object);
  loginWithRefreshToken.mockResolvedValue(signedIn);
  // The application is left over from another user of this phone.
  await open({ "Refresh-Token": "refresh-1", "User-Id": "6", "Application-Id": "12" });
  expect(root.history.push.mock.calls.flat()).toEqual(path ? [path] : []);
  expect(root.execute).toHaveBeenCalledOnce();
});

test("a rider who comes back needs no code, also after a lost network, and begins in the store", async () => {
  await import("./StoreLoginForm");
  loginWithRefreshToken.mockRejectedValueOnce("Unable to load data!").mockResolvedValue(signedIn);
  const stored = { "Refresh-Token": "refresh-1", "User-Id": "7", "User-Name": "Gina" };
  await open({ ...stored, package_name: "com.zipparo" });
  expect(screen.getByRole("alert").textContent).toBe("Unable to load data!");
  await press("Try again as Gina");
  expect(root.history.push.mock.calls).toEqual([["/store/home"]]);
});

test.each([
  ["whom the platform names", 3001, "3002", 3001],
  ["for whom somebody signed in last, where it names none", undefined, "3002", "3002"],
  ["whom the address names, in a browser that keeps nothing", undefined, "", "mills"],
])("the pages are those of the customer %s", async (_, ClientId, stored, customer) => {
  window.history.replaceState(null, "", "/enterprise/mills/dg-monitoring/");
  loginWithRefreshToken.mockResolvedValue({ ...signedIn, ClientId, ApplicationId: 17 });
  await open({ "Refresh-Token": "refresh-1", "User-Id": "7", "Client-Id": stored });
  window.history.replaceState(null, "", "/");
  expect(root.execute.mock.calls.map(([client_id]) => client_id)).toEqual([customer]);
});

test("a renewed sign-in that comes after another window has signed out brings nobody back", async () => {
  let answer = (_: object) => {};
  loginWithRefreshToken.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await open({ "Refresh-Token": "refresh-1", "User-Id": "7" });
  forgetSignIn();
  answer({ ...signedIn, RefreshToken: "refresh-2" });
  await settle();
  expect([{ ...localStorage }, root.setLoginFinish.mock.calls]).toEqual([{}, []]);
});

test("who has signed in in another window meanwhile isn't overtaken by a late renewal for the user before", async () => {
  let answer = (_: object) => {};
  loginWithRefreshToken
    .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    .mockResolvedValue({ ...signedIn, AuthToken: "auth-8", UserId: 8, UserName: "Rhea" });
  await open({ "Refresh-Token": "refresh-1", "User-Id": "7" });
  localStorage.setItem("Refresh-Token", "refresh-8");
  localStorage.setItem("User-Id", "8");
  answer({ ...signedIn, RefreshToken: "refresh-2" });
  await settle();
  expect({ ...localStorage }).toEqual({
    "Refresh-Token": "refresh-8",
    "Auth-Token": "auth-8",
    "User-Id": "8",
    "User-Name": "Rhea",
    "Client-Id": "3001",
  });
  expect(root.setLoginFinish).toHaveBeenCalledOnce();
});

test("a window that had to wait while another one renewed the sign-in goes on with what that one was given", async () => {
  let begin = () => {};
  const request = (_name: string, renew: () => unknown) =>
    new Promise((resolve) => (begin = () => resolve(renew())));
  Object.defineProperty(navigator, "locks", { configurable: true, value: { request } });
  await open({ "Refresh-Token": "refresh-5", "User-Id": "7", "Client-Id": "3001", "Application-Id": "17" });
  expect(root.setLoginFinish).not.toHaveBeenCalled();
  // The platform takes each of them once.
  localStorage.setItem("Refresh-Token", "refresh-6");
  begin();
  await settle();
  Reflect.deleteProperty(navigator, "locks");
  expect(loginWithRefreshToken).not.toHaveBeenCalled();
  expect([localStorage.getItem("Refresh-Token"), root.history.push.mock.calls]).toEqual([
    "refresh-6",
    [["/iot-platform"]],
  ]);
});

test("a refused things list is told to the root and ends the sign-in", async () => {
  vi.mocked(getClientThingsList).mockResolvedValue({ status: 403, message: "Not yours." } as object);
  loginWithRefreshToken.mockResolvedValue(signedIn);
  await open({ "Refresh-Token": "refresh-1" });
  expect(root.setUnauthorisedAccess).toHaveBeenCalledWith("Not yours.");
  expect(root.execute).not.toHaveBeenCalled();
});

test.each([
  ["a list", { status: "success", things: [{ category: 18 }] }],
  ["a refusal", { status: 403, message: "Not yours." }],
])("%s that comes after the user has signed out is for nobody", async (_, reply) => {
  let answer = (_reply: object) => {};
  vi.mocked(getClientThingsList).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  loginWithRefreshToken.mockResolvedValue(signedIn);
  await open({ "Refresh-Token": "refresh-1" });
  forgetSignIn();
  answer(reply);
  await settle();
  expect(root.setLoginFinish).toHaveBeenCalledOnce();
  for (const told of [root.history.push, root.execute, root.setUnauthorisedAccess]) {
    expect(told).not.toHaveBeenCalled();
  }
});

test("a rider without an account signs up with the code that was sent to the number", async () => {
  vi.useRealTimers();
  checkUserAccount.mockResolvedValue({ status: "failure", user_exist: false });
  verifySignupOtp.mockResolvedValue({ status: "success", token: "sign-up-1" });
  signUpUser.mockResolvedValue(signedIn);
  localStorage.setItem("package_name", "com.zipparo");
  render(<LoginPage {...root} />);

  fireEvent.change(await screen.findByLabelText("Enter your phone number"), {
    target: { value: "9800000009" },
  });
  fireEvent.click(screen.getByRole("button", { name: "Proceed" }));
  const boxes = await screen.findAllByLabelText(/^Digit/);
  const fill = (box: number, value: string) => fireEvent.change(boxes[box]!, { target: { value } });
  fill(0, "0");
  // A box that is full takes no other digit.
  fill(0, "09");
  [..."123٤٥"].forEach((digit, i) => fill(i + 1, digit));

  fireEvent.change(await screen.findByLabelText("Name*"), { target: { value: "Rhea" } });
  type("Email Address*", "rhea@demo.example");
  const create = screen.getByRole<HTMLButtonElement>("button", { name: "Create Account" });
  expect(create.disabled).toBe(true);
  const rules = screen.getAllByRole("link").map((link) => [link.textContent, link.getAttribute("href")]);
  expect(rules).toEqual([
    ["Terms & Conditions", "/legal/terms"],
    ["Privacy Policy", "/legal/privacy-policy"],
  ]);
  fireEvent.click(screen.getByRole("checkbox"));
  fireEvent.click(create);
  await vi.waitFor(() => expect(root.history.push).toHaveBeenCalledWith("/store/home"));

  expect(sendLoginOtp).toHaveBeenCalledWith({ mobile_no: "+919800000009" }, { purpose: "SIGNUP" });
  expect(verifySignupOtp).toHaveBeenCalledWith({ purpose: "SIGNUP", mobile_no: "+919800000009", otp: 12345 });
  expect(signUpUser.mock.calls[0]![0]).toEqual({ "api-key": import.meta.env["APP_SIGN_IN_API_KEY"] });
  expect(signUpUser.mock.calls[0]![1]).toEqual({
    token: "sign-up-1",
    name: "Rhea",
    email: "rhea@demo.example",
    mobile_no: "+919800000009",
    address: { area: "", city: "", state: "", pin_code: "" },
    source: "mobile",
    source_id: 2,
    MobileDeviceId: null,
    MobileDeviceOS: null,
  });
});

test("a failed account check does not lead a rider into a second account", async () => {
  vi.useRealTimers();
  checkUserAccount.mockRejectedValue("Unable to load data!");
  localStorage.setItem("package_name", "com.zipparo");
  render(<LoginPage {...root} />);
  fireEvent.change(await screen.findByLabelText("Enter your phone number"), {
    target: { value: "9800000009" },
  });
  fireEvent.click(screen.getByRole("button", { name: "Proceed" }));
  expect((await screen.findByRole("alert")).textContent).toBe("Unable to load data!");
  expect(sendLoginOtp).not.toHaveBeenCalled();
  // With the network back, the same button goes on.
  checkUserAccount.mockResolvedValue({ status: "success", user_exist: true });
  fireEvent.click(screen.getByRole("button", { name: "Proceed" }));
  expect(await screen.findAllByLabelText(/^Digit/)).toHaveLength(6);
});

const proceedAsRider = async (number: string, user_exist = true) => {
  vi.useRealTimers();
  checkUserAccount.mockResolvedValue({ status: "success", user_exist });
  localStorage.setItem("package_name", "com.zipparo");
  render(<LoginPage {...root} />);
  fireEvent.change(await screen.findByLabelText("Enter your phone number"), { target: { value: number } });
  fireEvent.click(screen.getByRole("button", { name: "Proceed" }));
};

test("a rider who corrects the number while it is looked up is sent no code until that is confirmed", async () => {
  let answer = (_: object) => {};
  checkUserAccount.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await proceedAsRider("9800000009");
  type("Enter your phone number", "9800000008");
  await act(async () => answer({ status: "success", user_exist: true }));
  expect(sendLoginOtp).not.toHaveBeenCalled();
  await act(async () => void fireEvent.click(screen.getByText("Proceed")));
  expect(sendLoginOtp.mock.calls.map(([contact]) => contact)).toEqual([{ mobile_no: "+919800000008" }]);
});

test("a rider who presses twice is sent one code", async () => {
  sendLoginOtp.mockReturnValue(new Promise(() => {}));
  await proceedAsRider("9800000009");
  await act(async () => void fireEvent.submit(document.querySelector("form")!));
  expect(checkUserAccount).toHaveBeenCalledOnce();
  expect(sendLoginOtp).toHaveBeenCalledOnce();
});

test.each([
  ["+91 98000 00009", "+919800000009"],
  ["09800000009", "+919800000009"],
  ["9198000000", "+919198000000"],
])("a rider's number that a phone offers as %s is %s", async (offered, mobile_no) => {
  await proceedAsRider(offered);
  expect(checkUserAccount).toHaveBeenCalledWith({ mobile_no });
});

test.each(["98000", "+447700900123"])("no code is sent for %s, which is no rider's number", async (typed) => {
  await proceedAsRider(typed);
  expect(screen.getByRole("alert").textContent).toBe("Please enter a valid mobile number!");
  expect(checkUserAccount).not.toHaveBeenCalled();
});

describe("a code that a rider types again before the answer", () => {
  const refusal = { Status: "Failure", status: "failure", message: "The OTP is not right." };
  let answers: ((reply: object) => void)[];
  const typeTwice = async (user_exist: boolean) => {
    answers = [];
    const ask = () => new Promise<never>((resolve) => answers.push(resolve as () => void));
    loginUser.mockImplementation(ask);
    verifySignupOtp.mockImplementation(ask);
    await proceedAsRider("9800000009", user_exist);
    const [box] = await screen.findAllByLabelText(/^Digit/);
    for (let times = 0; times < 2; times++) fireEvent.change(box!, { target: { value: "123456" } });
  };

  test("signs in, though it serves only once", async () => {
    await typeTwice(true);
    await act(async () => answers[1]!(refusal));
    await act(async () => answers[0]!(signedIn));
    expect(root.history.push).toHaveBeenCalledWith("/store/home");
  });

  test("leads to the details of a new account, and its refusal stays behind", async () => {
    await typeTwice(false);
    await act(async () => answers[0]!({ status: "success", token: "sign-up-1" }));
    await act(async () => answers[1]!(refusal));
    expect(screen.getByLabelText("Name*")).toBeTruthy();
    expect(screen.queryByRole("alert")).toBeNull();
    // It may have been the wrong number.
    fireEvent.click(screen.getByText("Back"));
    expect(screen.getByLabelText("Enter your phone number")).toHaveProperty("value", "9800000009");
  });

  test("signs nobody in who has gone back", async () => {
    await typeTwice(true);
    fireEvent.click(screen.getByRole("button", { name: /back/i }));
    await act(async () => answers[0]!(signedIn));
    expect(root.setLoginFinish).not.toHaveBeenCalled();
  });
});
