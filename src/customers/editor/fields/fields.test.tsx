import { type ComponentType, useState } from "react";
import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getZohoCustomersList } from "@/data/endpoints/customers";
import { getClientUsersList, getTerritoriesList } from "@/data/endpoints/users";
import { choose, press, textsOf, type } from "@/kit/fake-user";
import { type CustomerDetails, draftOf } from "../draft";
import { sampleOffer } from "../sample-offer";
import { AddressFields } from "./AddressFields";
import { BoardFields } from "./BoardFields";
import type { BlockProps } from "./controls";
import { FileField } from "./FileField";
import { IdentityFields } from "./IdentityFields";
import { PreferenceFields } from "./PreferenceFields";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/users");

const { details: first } = draftOf({ id: 7, name: "Mill" }, { status: "success" });

/** A block of fields with what has been entered in it. */
function show(Block: ComponentType<BlockProps>, start = first) {
  const entered = { details: start };
  function Form() {
    const [details, setDetails] = useState(start);
    entered.details = details;
    const onChange = (change: Partial<CustomerDetails>) => setDetails({ ...details, ...change });
    return <Block details={details} offer={sampleOffer({ isTerritoryEnabled: true })} onChange={onChange} />;
  }
  render(<Form />);
  return entered;
}

const fill = (place: Pick<typeof screen, "getByLabelText">, texts: Record<string, string>) => {
  for (const [label, value] of Object.entries(texts))
    fireEvent.change(place.getByLabelText(label), { target: { value } });
};

test("each of a firm's two addresses is kept as it is typed, and one can follow the other", () => {
  const former = { country: "Oman", state: "", city: "Muscat", address: "1 Quay", pin_code: "100" };
  const stored = { ...first, address_corp: former, address_site: former };
  const entered = show(AddressFields, stored);
  const addressIn = (name: string, city: string) => {
    const texts = {
      Country: "India",
      State: "MH",
      City: city,
      Address: `4 ${city} Road`,
      Zipcode: "411 007",
    };
    fill(within(screen.getByRole("region", { name })), texts);
    return { country: "India", state: "MH", city, address: `4 ${city} Road`, pin_code: "411007" };
  };
  const addresses = {
    address_corp: addressIn("Corporate Address", "Pune"),
    address_site: addressIn("Site Address", "Satara"),
  };
  expect(entered.details).toEqual({ ...first, ...addresses });
  const cities = () =>
    screen
      .getAllByLabelText<HTMLInputElement>("City")
      .map(({ value, disabled }) => value + (disabled ? ", locked" : ""));
  expect(cities()).toEqual(["Pune", "Satara"]);
  fireEvent.click(screen.getByLabelText("Similar to corporate address"));
  expect(entered.details.address_similar).toBe(true);
  expect(cities()).toEqual(["Pune", "Pune, locked"]);
  // A new customer's copy stays, to be corrected.
  fireEvent.click(screen.getByLabelText("Similar to corporate address"));
  const { address_corp } = addresses;
  expect(entered.details).toEqual({
    ...first,
    address_corp,
    address_site: address_corp,
    address_similar: false,
  });
});

test("in an edit, an address that was taken for similar by mistake comes back", () => {
  const entered = { address_corp: { city: "Pune" }, address_site: { city: "Satara" } };
  const { details } = draftOf({ id: 7, name: "Mill" }, { status: "success", ...entered });
  const edited = show((props) => <AddressFields {...props} first={details} />, details);
  const cities = () => screen.getAllByLabelText<HTMLInputElement>("City").map(({ value }) => value);
  fireEvent.click(screen.getByLabelText("Similar to corporate address"));
  expect(cities()).toEqual(["Pune", "Pune"]);
  fireEvent.click(screen.getByLabelText("Similar to corporate address"));
  expect(cities()).toEqual(["Pune", "Satara"]);
  expect(edited.details).toEqual(details);
});

test("a stored password isn't shown, and stays until it is replaced or removed", async () => {
  const stored = { cpcb_password: "central-1", spcb_password: "state-1" };
  const { details } = draftOf({ id: 7, name: "Mill" }, { status: "success", client_preferences: stored });
  const entered = show((props) => <BoardFields {...props} first={stored} />, details);
  const fields = ["CPCB Password", "SPCB Password (Workflow)"];
  expect(fields.map((label) => screen.getByLabelText<HTMLInputElement>(label).value)).toEqual(["", ""]);
  fill(screen, { "CPCB Password": "central-2" });
  expect(entered.details.client_preferences).toEqual({ ...stored, cpcb_password: "central-2" });
  fill(screen, { "CPCB Password": "" });
  expect(entered.details.client_preferences).toEqual(stored);
  await press("Remove SPCB Password (Workflow)");
  expect(entered.details.client_preferences).toEqual({ ...stored, spcb_password: "" });
});

test("what the boards know a customer by is kept under its own names", async () => {
  const entered = show((props) => <BoardFields {...props} first={{}} />);
  await choose("CPCB Category", "Sugar");
  // The category brings its address, which can be another.
  expect(entered.details.client_preferences.cpcb_category_specific_email).toBe("sugar@board.example");
  fill(screen, {
    "CPCB Category Specific Email": "cement@board.example",
    "CPCB Code": "MH-1",
    "CPCB User ID": "central",
    "CPCB Password": "secret-1",
    "SPCB User ID (Workflow)": "state",
    "SPCB Password (Workflow)": "secret-2",
    "SPCB User Long Id (Workflow)": "state-0001",
    "SPCB Organization Name (Workflow)": "Mill Works",
  });
  await choose("CPCB Industry in Ganga Basin", "No");
  expect(entered.details.client_preferences).toEqual({
    cpcb_category: "Sugar",
    cpcb_category_specific_email: "cement@board.example",
    cpcb_code: "MH-1",
    cpcb_industry_in_ganga_basin: 0,
    cpcb_user_id: "central",
    cpcb_password: "secret-1",
    spcb_user_id: "state",
    spcb_password: "secret-2",
    spcb_user_long_id: "state-0001",
    spcb_org_name: "Mill Works",
  });
});

test("a board's category that was tried and taken back keeps the address that is stored with it", async () => {
  const stored = { cpcb_category: "Sugar", cpcb_category_specific_email: "own@board.example" };
  const { details } = draftOf({ id: 7, name: "Mill" }, { status: "success", client_preferences: stored });
  const entered = show((props) => <BoardFields {...props} first={stored} />, details);
  await choose("CPCB Category", "Cement");
  expect(entered.details.client_preferences).toEqual({
    cpcb_category: "Cement",
    cpcb_category_specific_email: "cement@board.example",
  });
  await choose("CPCB Category", "Sugar");
  expect(entered.details.client_preferences).toEqual(stored);
});

test("who looks after a customer is kept as it is chosen", async () => {
  const status = "success";
  vi.mocked(getZohoCustomersList).mockResolvedValue({
    status,
    zoho_customers: [{ id: 46, name: "Mill Ltd" }],
  });
  const user_details = [
    { contact_id: 8, first_name: "Olive", last_name: "" },
    { contact_id: 9, first_name: "Sam", last_name: "" },
  ];
  vi.mocked(getClientUsersList).mockResolvedValue({ status, user_details } as never);
  const former = { ...first, account_type: "production", max_device_count: 5, zoho_id: 45 };
  vi.mocked(getZohoCustomersList).mockResolvedValueOnce({ status: "failure", message: "Too busy." });
  const entered = show((props) => <IdentityFields {...props} onTypes={noop} />, former);
  await act(async () => {});
  expect(vi.mocked(getClientUsersList).mock.lastCall).toEqual([{ client_id: 1, application_id: 12 }]);
  // Until they are there, the stored one can't be lost.
  screen.getByText(/^The Zoho customers could not be loaded/);
  expect(screen.getByLabelText<HTMLInputElement>("Zoho Customer").disabled).toBe(true);
  await press("Try again");
  screen.getByText("#45 (not offered any more)");
  await choose("Zoho Customer", "Mill Ltd");
  await choose("Sales Owner", "Olive");
  await choose("Customer Success", "Sam");
  await choose("Account Type", "Sandbox");
  type("Max Device Count *", "8");
  expect(entered.details).toEqual({
    ...first,
    account_type: "sandbox",
    max_device_count: 8,
    zoho_id: 46,
    sales_owner_users: [8],
    customer_success_users: [9],
  });
});

test("staff read what a partner's new type changes in its platform, also when that is one thing alone", async () => {
  for (const endpoint of [getZohoCustomersList, getClientUsersList])
    vi.mocked(endpoint).mockResolvedValue({ status: "success" } as never);
  const stored = {
    account_type: "production",
    customer_type: [2],
    typeChanges: ["Removed features: Firmware"],
  };
  show((props) => <IdentityFields {...props} stored={stored} onTypes={noop} />);
  await act(async () => {});
  expect(textsOf("[role=alert] p")).toEqual(["Removed features: Firmware"]);
  // A partner never becomes an end customer, not even once its own types are taken out.
  fireEvent.mouseDown(screen.getByLabelText("Customer Type *"));
  expect(textsOf(".ant-select-item-option-disabled")).toEqual(["End Customer"]);
});

test("where a customer lies, and how it reads times and prices, is kept as it is chosen", async () => {
  const data = [
    { id: 1, name: "India", parent_id: 0 },
    { id: 3, name: "Pune", parent_id: 1 },
  ];
  vi.mocked(getTerritoriesList).mockResolvedValue({ status: "success", data } as never);
  const page = { t: (key: string) => key, client_name: "Kelvra" } as never;
  const former = {
    territory_id: 9,
    client_time_zone: "Asia/Kolkata",
    client_time_format: "24_hr",
    client_currency: "inr",
  } as const;
  vi.mocked(getTerritoriesList).mockResolvedValueOnce({ status: "failure", message: "Too busy." });
  const entered = show((props) => <PreferenceFields {...props} page={page} />, { ...first, ...former });
  await act(async () => {});
  screen.getByText(/^The territories could not be loaded/);
  await press("Try again");
  // One that is gone stays until another is chosen.
  screen.getByText("#9 (not offered any more)");
  await choose("Territory", "Pune");
  type("Time Zone", "Dubai");
  await choose("Time Zone", "Asia/Dubai");
  await choose("Time Format", "12 hours (06:30 PM)");
  await choose("Currency", "Emirati dirham (aed)");
  expect(entered.details).toEqual({
    ...first,
    territory_id: 3,
    client_time_zone: "Asia/Dubai",
    client_time_format: "12_hr",
    client_currency: "aed",
  });
});

const pdf = new File(["%PDF-1.7"], "cto.pdf", { type: "application/pdf" });
const pngSignature = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
const picture = new File([pngSignature], "logo.png", { type: "image/png" });
test.each([
  ["a logo is a picture", "picture", pdf, picture],
  ["a consent is a PDF", "pdf", picture, pdf],
] as const)("%s, and no other file is taken for it", async (_, kind, other, right) => {
  const onChange = vi.fn<(file?: File) => void>();
  render(<FileField label="File" kind={kind} onChange={onChange} />);
  for (const file of [other, right]) {
    const choice = document.querySelector(".customer-file input")!;
    // oxlint-disable-next-line no-await-in-loop -- one is chosen after the other
    await act(async () => fireEvent.change(choice, { target: { files: [file] } }));
  }
  await vi.waitFor(() => expect(onChange).toHaveBeenCalled());
  expect(onChange.mock.calls.map(([file]) => file!.name)).toEqual([right.name]);
});

test("a postal code with letters gives way to the one before: cut down to its digits, it would be another", () => {
  const entered = show(AddressFields, { ...first, address_corp: { pin_code: "411007" } });
  const [code] = screen.getAllByLabelText("Zipcode");
  fireEvent.focus(code!);
  fireEvent.change(code!, { target: { value: "SW1A 1AA" } });
  fireEvent.blur(code!);
  // The press that left it is held up, and the next one counts.
  fireEvent.mouseDown(document.body);
  expect(entered.details.address_corp).toEqual({ pin_code: "411007" });
});
