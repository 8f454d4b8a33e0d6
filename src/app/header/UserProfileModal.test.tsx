import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import * as session from "@/data/endpoints/session";
import UserProfileModal from "./UserProfileModal";

vi.mock("@/data/endpoints/session");
const messages = vi.hoisted(() => vi.fn<(type: string, message?: string) => void>());
vi.mock("@/kit/feedback/open-notification", () => ({ openNotification: messages }));

const profile = {
  Status: "Success",
  FirstName: "Gina",
  LastName: "Marsh",
  EmailId: "gina@old.example",
  ContactNo: "919000000005",
  email_verified: 1,
  mobile_verified: 1,
};

async function press(name: string | RegExp) {
  // The mark of a busy button leaves with an animation, which never ends here.
  const button = await screen.findByRole("button", { name, hidden: true });
  // A button that is still busy takes no press.
  await waitFor(() => expect([...button.classList]).not.toContain("ant-btn-loading"));
  fireEvent.click(button);
}
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

beforeEach(() => {
  vi.resetAllMocks();
  vi.mocked(session.updateUserProfile).mockResolvedValue({ Status: "Success" });
  vi.mocked(session.sendVerificationOtp).mockResolvedValue({ status: "success" });
});

async function open(changes: object = {}, client_id = 3001) {
  vi.mocked(session.getUserProfile).mockResolvedValue({ ...profile, ...changes });
  const onNameSaved = vi.fn();
  render(<UserProfileModal client_id={client_id} onNameSaved={onNameSaved} closeProfileModal={() => {}} />);
  await screen.findByText("gina@old.example");
  return onNameSaved;
}

test("the profile says who the user is, and what still has to be confirmed", async () => {
  await open({ mobile_verified: 0 });
  const rows = [...document.querySelectorAll(".profile-row")].map(({ textContent }) => textContent);
  expect(rows).toEqual([
    "NameGina MarshEdit",
    "EmailVerifiedgina@old.exampleEdit",
    "Mobile Number+919000000005Verify NowEdit",
  ]);
});

test("a profile that can't be had says so, and comes with another try", async () => {
  vi.mocked(session.getUserProfile)
    .mockResolvedValueOnce({ Status: "Failure", message: "Not now." })
    .mockResolvedValue(profile);
  render(<UserProfileModal client_id={3001} onNameSaved={() => {}} closeProfileModal={() => {}} />);
  await screen.findByText("Not now.");
  expect(document.querySelector(".profile-row")).toBeNull();
  await press("Try again");
  expect(await screen.findByText("gina@old.example")).toBeTruthy();
});

test("a number is confirmed by its code, and then stands there as verified", async () => {
  await open({ mobile_verified: 0 });
  await press("Verify Now");
  await screen.findByLabelText("OTP");
  type("OTP", "012345");
  vi.mocked(session.verifyContactOtp).mockResolvedValueOnce({ status: "success" });
  vi.mocked(session.getUserProfile).mockResolvedValue(profile);
  await press(/Verify$/);
  await waitFor(() => expect(document.body.textContent).toContain("Mobile NumberVerified+919000000005Edit"));
  expect(session.verifyContactOtp).toHaveBeenLastCalledWith({ mobile_no: "+919000000005", otp: 12_345 });
});

test("a new address is saved by its code, never along with the name", async () => {
  const onNameSaved = await open();
  await press("Edit Email");
  type("Email", "gina@new.example");
  await press("Edit Name");
  expect(screen.getByLabelText("Name")).toHaveProperty("value", "Gina Marsh");
  type("Name", "Gina Moor");
  for (const [Status, message] of [
    ["Failure", "Not now."],
    ["403", "You may not."],
  ]) {
    vi.mocked(session.updateUserProfile).mockResolvedValueOnce({ Status, message });
    await press(/Save$/);
    await waitFor(() => expect(messages).toHaveBeenLastCalledWith("error", message));
    expect(screen.getByLabelText("Name")).toHaveProperty("value", "Gina Moor");
    expect(onNameSaved).not.toHaveBeenCalled();
  }
  await press(/Save$/);
  await waitFor(() =>
    expect(session.updateUserProfile).toHaveBeenCalledWith({ FirstName: "Gina Moor", LastName: "" }),
  );
  await waitFor(() => expect(onNameSaved).toHaveBeenCalledWith("Gina Moor"));
  await screen.findByText("Gina Moor");

  await press("Verify Now");
  await screen.findByText(/sent to gina@new.example/);
  // A thumb presses the last digit twice.
  type("OTP", "0123455");
  vi.mocked(session.verifyContactOtp).mockResolvedValueOnce({ status: "failure", message: "Wrong" });
  await press(/Verify$/);
  await waitFor(() => expect(messages).toHaveBeenLastCalledWith("error", "Wrong"));
  expect(screen.getByLabelText("OTP")).toHaveProperty("value", "012345");

  vi.mocked(session.verifyContactOtp).mockResolvedValueOnce({ status: "success" });
  vi.mocked(session.getUserProfile).mockResolvedValue({ ...profile, EmailId: "gina@new.example" });
  await press(/Verify$/);
  await screen.findByText("gina@new.example");
  expect(session.verifyContactOtp).toHaveBeenLastCalledWith({ email_id: "gina@new.example", otp: 12_345 });
});

test.each([
  ["address", "Email", 3001, "Email id should be different from current!"],
  ["number", "Mobile Number", 3001, "Whatsapp number should be different from current!"],
  ["number at client 392", "Mobile Number", 392, "Mobile number should be different from current!"],
])("no code is sent to the %s that the platform has already", async (_, label, client_id, message) => {
  await open({}, client_id);
  await press(`Edit ${label}`);
  await press("Verify Now");
  expect(messages).toHaveBeenCalledWith("error", message);
  expect(session.sendVerificationOtp).not.toHaveBeenCalled();
});

test("the address that the platform has is confirmed, not one that was typed and given up", async () => {
  await open({ email_verified: 0 });
  await press("Edit Email");
  type("Email", "gina@new.example");
  await press("Cancel");
  await press("Verify Now");
  expect(session.sendVerificationOtp).toHaveBeenCalledWith(
    { email_id: "gina@old.example" },
    { purpose: "VERIFY_CONTACT" },
  );
  await screen.findByLabelText("OTP");
  await press("Cancel");
  expect(screen.queryByLabelText("OTP")).toBeNull();
  screen.getByText("gina@old.example");
  // So it is with the name.
  await press("Edit Name");
  type("Name", "Gina Moor");
  await press("Cancel");
  screen.getByText("Gina Marsh");
  expect(session.updateUserProfile).not.toHaveBeenCalled();
});

test("another code that is typed before the platform's answer stays", async () => {
  await open();
  await press("Edit Email");
  type("Email", "gina@new.example");
  await press("Verify Now");
  await screen.findByText(/sent to gina@new.example/);
  let answer = (_: object) => {};
  vi.mocked(session.sendVerificationOtp).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await press("Resend OTP");
  type("OTP", "654321");
  answer({ status: "success" });
  await waitFor(() => expect(messages).toHaveBeenCalledTimes(2));
  expect(screen.getByLabelText("OTP")).toHaveProperty("value", "654321");
});

test("where there is no address yet, none can be confirmed", async () => {
  vi.mocked(session.getUserProfile).mockResolvedValue({ ...profile, EmailId: "", email_verified: 0 });
  render(<UserProfileModal client_id={3001} onNameSaved={() => {}} closeProfileModal={() => {}} />);
  await screen.findByText("+919000000005");
  expect(screen.queryByRole("button", { name: "Verify Now", hidden: true })).toBeNull();
});
