import { render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test } from "vitest";
import type { PageProps } from "@/data/access";
import { DgMorePage } from "./DgMorePage";
import { MorePage } from "./MorePage";

test.each([
  ["a partner", MorePage, 17, "/iot-platform/user-management/users/view"],
  ["a customer", DgMorePage, 16, "/dg-monitoring/user-management/users/view"],
])("behind More %s finds only the pages that the user has", (_name, Page, application_id, users) => {
  const props = { client_id: 5, application_id, enabled_features: ["ThingManagement:ThingList"] };
  const isServed = (url: string) => url === users;
  render(<Page {...({ ...props, isServed } as unknown as PageProps)} />, { wrapper: MemoryRouter });
  const links = screen.getAllByRole("link").map((link) => [link.textContent, link.getAttribute("href")]);
  expect(links).toEqual([["Users", users]]);
});
