import { render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { choose, press, textsOf } from "@/kit/fake-user";
import { ParameterAssignList } from "./ParameterAssignList";

test("all chosen parameters are added at once, and the next choice begins with none", async () => {
  const addParam = vi.fn();
  const unassigned = ["Speed", "Fuel"].map((name) => ({
    key: name,
    destination_key: name.toLowerCase(),
    name,
  }));
  render(<ParameterAssignList count={1} total={3} {...{ unassigned, addParam }} />);
  for (const name of ["Speed", "Fuel"]) await choose("Select Parameters", name);
  const chosen = () => textsOf(".ant-select-selection-item-content");
  expect(chosen()).toEqual(["Speed", "Fuel"]);
  await press("Add");
  expect(addParam.mock.calls).toEqual([[["speed", "fuel"]]]);
  expect(chosen()).toEqual([]);
});
