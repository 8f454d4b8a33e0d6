import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getCustomerInfo } from "@/data/endpoints/customers";
import {
  getUserProfile,
  sendVerificationOtp,
  updateUserProfile,
  verifyContactOtp,
} from "@/data/endpoints/session";
import { pictureEndingOf, uploadSide } from "@/data/identity-documents";
import type { UserProfile } from "@/data/records";
import { press, textsOf, type } from "@/kit/fake-user";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { AccountDetails } from "./AccountDetails";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/session");
vi.mock("@/data/identity-documents", { spy: true });

const known: UserProfile = {
  Status: "Success",
  FirstName: "Noor",
  LastName: "Rahman",
  ContactNo: "+9195",
  mobile_verified: 1,
  EmailId: "noor@example.com",
  aadhar: { front: "a1.png", back: "a2.png" },
  aadhar_verified: 1,
  driving_licence: { front: "d1.png", back: "" },
  dl_verified: 2,
  document_remarks: "Blurred",
};
const address_corp = { address: "4 Mill Lane", city: "Pune", state: "MH", pin_code: 411_007 };

const signOut = vi.fn<NonNullable<PageProps["signOut"]>>();
const setStoreLogout = vi.fn();

async function open(
  section?: string,
  { search = "", profile = known, customer = { address_corp } as object } = {},
) {
  vi.mocked(getUserProfile).mockResolvedValue(profile);
  // Of the rider, and nobody else's.
  vi.mocked(getCustomerInfo).mockImplementation(async (client_id) => ({
    ...(client_id === 3 ? { status: "success", ...customer } : { status: "failure" }),
  }));
  vi.mocked(updateUserProfile).mockResolvedValue({ Status: "Success" });
  const history = { push: vi.fn<(to: string) => void>(), returnTo: vi.fn<(to: string) => void>() };
  const pageAt = (params: object) => {
    const page = { client_id: 3, match: { params }, location: { search }, history, signOut, setStoreLogout };
    return (
      <ThemeProvider>
        <AccountDetails {...(page as unknown as PageProps)} />
      </ThemeProvider>
    );
  };
  const { container, rerender } = await act(async () =>
    render(pageAt({ section }), { wrapper: MemoryRouter }),
  );
  return { container, history, goBack: () => act(async () => rerender(pageAt({}))) };
}

test("a rider finds the own name, contacts, address and what the hub says of the documents", async () => {
  const { container, history } = await open();
  expect([...container.querySelectorAll("h1, p")].map(({ textContent }) => textContent?.trim())).toEqual([
    "Noor Rahman",
    "+9195",
    "noor@example.com",
    "4 Mill Lane",
    "City: Pune",
    "State: MH",
    "PIN: 411007",
    "Remarks: Blurred",
  ]);
  // The number alone was confirmed.
  expect(screen.getByLabelText("Unverified").closest("p")!.textContent).toContain("noor@example.com");
  expect(textsOf(".document-sides header")).toEqual(["Aadhaar Card verified", "Driving License Rejected"]);
  const pictures = [...container.querySelectorAll("img")].map((picture) => picture.getAttribute("src"));
  expect(pictures).toEqual(["a1.png", "a2.png", "d1.png"]);
  for (const pencil of screen.getAllByLabelText(/^Edit /)) fireEvent.click(pencil);
  const forms = ["primary", "address", "documents"];
  expect(history.push.mock.calls).toEqual(forms.map((form) => [`/store/account/edit/${form}`]));
  // What was wrong with them no longer counts once they are approved.
  const later = await open(undefined, { profile: { ...known, dl_verified: 1 } });
  expect(later.container.textContent).not.toContain("Blurred");
});

test("another name is saved as the whole name, and leads back to the account", async () => {
  const { history, goBack } = await open("primary");
  // The address; the number has been confirmed.
  screen.getByText("Unverified");
  type("Full name", "Nora");
  await press("Cancel");
  expect(screen.getByLabelText("Full name")).toHaveProperty("value", "Noor Rahman");
  history.returnTo.mockClear();
  // Nobody is left without a name.
  type("Full name", " ");
  await press("Save");
  expect(updateUserProfile).not.toHaveBeenCalled();
  type("Full name", "Noor R. ");
  await press("Save");
  await screen.findByText("User name updated!");
  expect(vi.mocked(updateUserProfile).mock.lastCall).toEqual([{ FirstName: "Noor R.", LastName: "" }]);
  expect(history.returnTo).toHaveBeenCalledWith("/store/account");
  vi.mocked(getUserProfile).mockResolvedValue({ Status: "Success", FirstName: "Noor R." });
  await goBack();
  expect(textsOf("h1")).toEqual(["Noor R."]);
});

test("an address is saved whole when parts of it have changed, and a refusal leaves what was typed", async () => {
  const { history } = await open("address");
  screen.getByText("Update Present Address");
  expect(screen.queryByText("Log Out")).toBeNull();
  type("PIN Code", "411 045");
  type("City", "Pimpri");
  vi.mocked(updateUserProfile).mockResolvedValueOnce({ Status: "Failure", message: "Not now." });
  await press("Save");
  await screen.findByText("Not now.");
  expect(history.returnTo).not.toHaveBeenCalled();
  expect([...document.querySelectorAll("input")].map(({ value }) => value)).toEqual([
    ...["4 Mill Lane", "Pimpri", "MH", "411045"],
  ]);
  // What the rider has corrected on another phone meanwhile stays.
  const other = { ...address_corp, address: "5 Mill Lane" };
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success", address_corp: other } as never);
  await press("Save");
  await screen.findByText("Address updated!");
  expect(history.returnTo).toHaveBeenCalledWith("/store/account");
  expect(vi.mocked(updateUserProfile).mock.lastCall).toEqual([
    { address: { area: "5 Mill Lane", city: "Pimpri", state: "MH", pin_code: "411045" } },
  ]);
  vi.mocked(updateUserProfile).mockClear();
  await press("Cancel");
  expect([history.returnTo.mock.calls.length, vi.mocked(updateUserProfile).mock.calls]).toEqual([2, []]);
});

test("a new rider finds what is missing, and each time the form for it", async () => {
  const { container, history } = await open(undefined, {
    profile: { Status: "Success", FirstName: "Noor", ContactNo: "+9195" },
    customer: {},
  });
  expect(textsOf("h1, p", container)).toEqual(["Noor", "+9195", "NA"]);
  for (const prompt of screen.getAllByText(/^Add /)) fireEvent.click(prompt);
  const forms = ["primary", "address", "documents", "documents"];
  expect(history.push.mock.calls).toEqual(forms.map((form) => [`/store/account/edit/${form}`]));
});

test("a new rider adds an e-mail address, which gets its code, and a present address", async () => {
  const profile = { Status: "Success", FirstName: "Noor", ContactNo: "+9195", mobile_verified: 1 };
  const { history } = await open("primary", { profile, customer: {} });
  vi.mocked(sendVerificationOtp).mockResolvedValue({ status: "success" });
  vi.mocked(verifyContactOtp).mockResolvedValue({ status: "success" });
  type("Email id", "noor@new.example");
  await press("Verify Now");
  type("OTP", "123456");
  await press("Verify");
  const contact = { email_id: "noor@new.example" };
  expect(vi.mocked(sendVerificationOtp).mock.lastCall).toEqual([contact, { purpose: "VERIFY_CONTACT" }]);
  expect(vi.mocked(verifyContactOtp).mock.lastCall).toEqual([{ ...contact, otp: 123_456 }]);
  expect(history.returnTo.mock.calls).toEqual([["/store/account"]]);
  cleanup();
  await open("address", { profile, customer: {} });
  type("Area/ Block/ House No", "4 Mill Lane");
  type("City", "Pune");
  await press("Save");
  expect(vi.mocked(updateUserProfile).mock.lastCall).toEqual([
    { address: { area: "4 Mill Lane", city: "Pune", state: "", pin_code: "" } },
  ]);
});

test.each([
  ["profile", getUserProfile],
  ["address", getCustomerInfo],
])("an account whose %s can't be had says so, and names nothing as missing", async (_, endpoint) => {
  const refusal = { status: "failure", message: "Not now." };
  const { container } = await open(undefined, {
    ...(endpoint === getUserProfile ? { profile: refusal as UserProfile } : { customer: refusal }),
  });
  expect(textsOf("[role=alert] p, h1, .store-section", container)).toEqual(["Not now."]);
});

test("who came from the rides to send documents finds the former ones, and goes back there once no picture is on its way", async () => {
  const { container, history } = await open("documents", { search: "?goBackUrl=/store/bookings" });
  expect(textsOf(".store-rejection")).toEqual(['Rejected: Driving License ("Blurred")']);
  const pictures = [...container.querySelectorAll("img")].map((picture) => picture.getAttribute("src"));
  expect(pictures).toEqual(["a1.png", "a2.png", "d1.png"]);
  vi.mocked(pictureEndingOf).mockResolvedValue("png");
  let fail = () => {};
  vi.mocked(uploadSide).mockReturnValue(
    new Promise((resolve) => (fail = () => resolve({ kind: "failed", message: "Upload Failed!" }))),
  );
  const files = [new File(["x"], "back.png", { type: "image/png" })];
  const back = [...container.querySelectorAll("input[type=file]")].at(-1)!;
  await act(async () => void fireEvent.change(back, { target: { files } }));
  await vi.waitFor(() => expect(uploadSide).toHaveBeenCalled());
  expect(vi.mocked(uploadSide).mock.lastCall!.slice(0, 2)).toEqual([3, "driving_back"]);
  await press("Done");
  expect(history.returnTo).not.toHaveBeenCalled();
  await act(async () => fail());
  await press("Done");
  await press("Back");
  expect(history.returnTo.mock.calls).toEqual([["/store/bookings"], ["/store/bookings"]]);
});

test.each([
  ["e-mail address", "Email id", "noor@example.com", "noor@new.example", { email_id: "noor@new.example" }],
  ["number", "Mobile", "95", "+919800000009", { mobile_no: "+919800000009" }],
])(
  "a new %s is saved by the code that was sent there, and leads back",
  async (_, field, saved, value, contact) => {
    const { history } = await open("primary");
    vi.mocked(sendVerificationOtp).mockResolvedValue({ status: "success" });
    vi.mocked(verifyContactOtp)
      .mockResolvedValueOnce({ status: "failure", message: "The OTP is not right." })
      .mockResolvedValue({ status: "success" });
    expect(screen.getByLabelText(field)).toHaveProperty("value", saved);
    type(field, value);
    type(field, saved);
    await press("Verify Now");
    await screen.findByText(/^(Email id|Phone number) should be different from current!$/);
    type(field, value);
    await press("Verify Now");
    expect(vi.mocked(sendVerificationOtp).mock.lastCall).toEqual([contact, { purpose: "VERIFY_CONTACT" }]);
    type("OTP", "012345");
    await press("Verify");
    expect(history.returnTo).not.toHaveBeenCalled();
    await press("Verify");
    expect(vi.mocked(verifyContactOtp).mock.lastCall).toEqual([{ ...contact, otp: 12_345 }]);
    expect(history.returnTo).toHaveBeenCalledWith("/store/account");
  },
);

test("a rider who got no code can ask for another once the wait is over", async () => {
  vi.useFakeTimers();
  await open("primary");
  vi.mocked(sendVerificationOtp).mockClear().mockResolvedValue({ status: "success" });
  type("Email id", "noor@new.example");
  await press("Verify Now");
  await press(/^Resend OTP in/);
  expect(sendVerificationOtp).toHaveBeenCalledOnce();
  await act(() => vi.advanceTimersByTimeAsync(21_000));
  await press("Resend OTP");
  expect(vi.mocked(sendVerificationOtp).mock.calls.map(([contact]) => contact)).toEqual([
    { email_id: "noor@new.example" },
    { email_id: "noor@new.example" },
  ]);
  vi.useRealTimers();
});

test.each([
  ["address", { mobile_verified: 1 }, { email_id: "noor@example.com" }, "noor@example.com"],
  ["number", { mobile_verified: 0, email_verified: 1 }, { mobile_no: "+9195" }, "+9195"],
])(
  "a stored %s that was never confirmed says so, and is sent its code, too",
  async (_, confirmed, contact, place) => {
    await open("primary", { profile: { ...known, ...confirmed } });
    screen.getByText("Unverified");
    vi.mocked(sendVerificationOtp).mockResolvedValue({ status: "success" });
    await press("Verify Now");
    expect(vi.mocked(sendVerificationOtp).mock.lastCall).toEqual([contact, { purpose: "VERIFY_CONTACT" }]);
    screen.getByText(`Enter the OTP that was sent to ${place}.`);
  },
);

test("a rider who wants to leave is asked first, and stays where the platform refuses it", async () => {
  await open();
  signOut.mockResolvedValueOnce({ kind: "refused", message: "Not now." });
  await press("Log Out");
  screen.getByText("Are you sure to logout?");
  const isAsked = () => document.querySelector(".ant-drawer-open") !== null;
  expect(isAsked()).toBe(true);
  await press("Cancel");
  expect(isAsked()).toBe(false);
  await press("Log Out");
  expect(signOut).not.toHaveBeenCalled();
  await press("Yes");
  await screen.findByText("Not now.");
  expect(setStoreLogout).not.toHaveBeenCalled();
  signOut.mockResolvedValueOnce({ kind: "done", reply: {} });
  await press("Yes");
  expect(setStoreLogout).toHaveBeenCalledOnce();
});
