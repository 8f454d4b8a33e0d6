import { expect, test } from "vitest";
import { press } from "@/kit/fake-user";
import { open, rest, sent, told } from "./application";
import { correctAll, entriesOf } from "./fields";

const drawer = () => [...document.querySelectorAll(".form-drawer")].at(-1)!;

test.each([
  ["partner", "/iot-platform/user-management/users/1100003/edit", "Submit"],
  ["owner", "/kelvra-x/user-management/roles/104/edit", "Submit"],
  ["partner", "/iot-platform/devices/unassigned/800110005/edit", "Submit"],
  ["partner", "/iot-platform/rental-orders/107/edit", "Save changes"],
])("%s %s", async (account, address, save) => {
  await open(account, address);
  console.log(
    entriesOf(drawer()),
    [...drawer().querySelectorAll("button")].map((b) => b.textContent),
  );
  const typed = await correctAll(drawer);
  console.log(typed);
  await press(save);
  await rest();
  console.log(JSON.stringify(sent.splice(0)), told().slice(-30));
  await open(account, address);
  expect(entriesOf(drawer())).toEqual(typed);
});
