import { render } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test } from "vitest";
import { NoDataComponent } from "./NoDataComponent";

test("an empty list says what it has none of, and leads to where something is added", () => {
  const { container } = render(
    <>
      {["thing", "customer", "device", "report"].map((name) => (
        <NoDataComponent key={name} page_name={name} link={`/${name}/add`} />
      ))}
    </>,
    { wrapper: MemoryRouter },
  );
  const links = [...container.querySelectorAll("a")].map((link) => [
    link.textContent,
    link.getAttribute("href"),
  ]);
  expect(links).toEqual([
    ["No Things! Please add your things here.", "/thing/add"],
    ["No Customers! Please add your customers here.", "/customer/add"],
    ["No Devices! Please add your devices here.", "/device/add"],
    ["No data !", "/report/add"],
  ]);
});
