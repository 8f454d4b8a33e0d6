import { act, render } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getUserProfile, updateUserProfile } from "@/data/endpoints/session";
import { press, type } from "@/kit/fake-user";
import { AccountDetails } from "./AccountDetails";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/session");

async function open(section?: string) {
  vi.mocked(getUserProfile).mockResolvedValue({
    Status: "Success",
    FirstName: "Noor",
    LastName: "Rahman",
    ContactNo: "+9195",
    EmailId: "noor@example.com",
  });
  vi.mocked(getCustomerInfo).mockResolvedValue({
    status: "success",
    address_corp: { address: "4 Mill Lane", city: "Pune", state: "MH", pin_code: 411_007 },
  });
  vi.mocked(updateUserProfile).mockResolvedValue({ Status: "Success" });
  const history = { returnTo: vi.fn<(to: string) => void>() };
  const page = { client_id: 3, match: { params: { section } }, location: { search: "" }, history };
  const { container } = await act(async () =>
    render(<AccountDetails {...(page as unknown as PageProps)} />, { wrapper: MemoryRouter }),
  );
  return { container, history };
}

test("a rider finds the own name, contacts and address", async () => {
  const { container } = await open();
  expect([...container.querySelectorAll("h1, p")].map(({ textContent }) => textContent?.trim())).toEqual([
    "Noor Rahman",
    "+9195",
    "noor@example.com",
    "4 Mill Lane",
    "City: Pune",
    "State: MH",
    "PIN: 411007",
  ]);
});

test("another name is saved as the whole name, and leads back to the account", async () => {
  const { history } = await open("primary");
  type("Full name", "Noor R. ");
  await press("Save");
  expect(vi.mocked(updateUserProfile).mock.lastCall).toEqual([{ FirstName: "Noor R.", LastName: "" }]);
  expect(history.returnTo).toHaveBeenCalledWith("/store/account");
});

test("an address is saved whole when one part of it has changed", async () => {
  await open("address");
  type("PIN Code", "411 045");
  await press("Save");
  expect(vi.mocked(updateUserProfile).mock.lastCall).toEqual([
    { address: { area: "4 Mill Lane", city: "Pune", state: "MH", pin_code: "411045" } },
  ]);
});
