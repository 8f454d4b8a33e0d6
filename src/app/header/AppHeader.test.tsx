import { render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import { getCustomerInfo } from "@/data/endpoints/customers";
import { getEventsList } from "@/data/endpoints/data";
import { AppHeader } from "./AppHeader";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/data");

beforeEach(() => {
  vi.mocked(getCustomerInfo).mockResolvedValue({ status: "success" });
  vi.mocked(getEventsList).mockReturnValue(new Promise(noop));
});

test.each([
  ["a customer", 16, 1],
  ["a partner, whose customers' events are no news of its own", 17, 0],
])("the header names company and user, and counts what happened to %s", (_name, application_id, requests) => {
  vi.mocked(getEventsList).mockClear();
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
  };
  render(<AppHeader {...(props as unknown as AppHeader["props"])} />);
  expect(screen.getByRole("banner").textContent).toBe("MillsGina");
  const logos = [...document.querySelectorAll("img")].map((logo) => logo.getAttribute("src"));
  expect(logos).toEqual(["mills.png", "hire.png"]);
  expect(getEventsList).toHaveBeenCalledTimes(requests);
});
