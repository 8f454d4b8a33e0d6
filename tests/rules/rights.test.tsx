import { fireEvent } from "@testing-library/react";
import { expect, test } from "vitest";
import { open, sent } from "./application";
import { account } from "@demo/call-as";
import { userOf } from "@demo/users";
import { all, click, onTop, refusalIn } from "./page";
import { messages } from "./sockets";

// These have no rights here, just like "guest".
for (const login of ["storehub", "generic", "owner"]) {
  const user = account(login);
  const role = account("guest").role_type;
  user.role_type = role;
  userOf(user.id)!.memberships[0]!.role_id = role;
}

const buttons = "button:enabled, [role=switch]:enabled, [role=menuitem]:not([aria-disabled=true])";
const fields =
  "input:enabled:not([type=radio], [type=checkbox], [role=combobox], [readonly]), textarea:enabled";
/** Rows of a list are alike: the first stands for all. Further tabs have a menu that isn't seen. */
const further = "tr:nth-of-type(n + 3) *, li:nth-child(n + 2) *, .ant-pagination *, .ant-tabs-nav-more";
/** What changes nothing, or would end the search too early. */
const leavesAsIs = /^(Cancel|No|Clear|Close|Filters|Customer list)$|^(Back|Other)\b|search/i;

const nameOf = (control: HTMLInputElement) =>
  (control.ariaLabel ?? (control.placeholder || control.textContent)).trim();

/** What can be used of that which lies on top. */
const offered = (kind: string) =>
  (all(kind, onTop()) as HTMLInputElement[]).filter(
    (control) => !control.matches(further) && !leavesAsIs.test(nameOf(control)),
  );

/** Messages to the platform's sockets that change nothing. */
const asks = /^get|subscribe|connect/i;

/** Fills in every field, and presses every button, also in what opens then. */
async function triesAll() {
  const pressed = new Set<string>();
  const filled = new Set<Element>();
  for (;;) {
    for (const field of offered(fields).filter((one) => !filled.has(one))) {
      fireEvent.change(field, { target: { value: `${field.value}7` } });
      filled.add(field);
    }
    const next = offered(buttons).find((button) => !pressed.has(nameOf(button)));
    if (!next) return;
    pressed.add(nameOf(next));
    await click(next);
    const changes = [...sent.map(([path]) => path), ...messages.filter((name) => !asks.test(name))];
    expect(changes, `what is sent by "${[...pressed].join('", "')}"`).toEqual([]);
  }
}

const DESK = 1440;
const PHONE = 390;

test.each([
  ["manager", "/iot-platform/things", PHONE],
  ["manager", "/iot-platform/customer-management/3002/details/view", DESK],
  ["viewer", "/iot-platform/customer-management/3002/details/view", PHONE],
  ["viewer", "/iot-platform/devices/assigned", DESK],
  ["manager", "/iot-platform/devices/unassigned", PHONE],
  ["viewer", "/iot-platform/devices/assigned/30010004/communication?type_id=11", DESK],
  ["viewer", "/iot-platform/devices/assigned/30010004/custom-command?type_id=11", PHONE],
  ["viewer", "/iot-platform/user-management/users/1100003/view", PHONE],
  ["guest", "/iot-platform/rental-orders/108/details", DESK],
  ["guest", "/iot-platform/rental-orders/108/details", PHONE],
  ["storehub", "/iot-platform/rental-orders", PHONE],
  ["storehub", "/iot-platform/rental-assets", DESK],
  ["drivedesk", "/iot-platform/rental-orders", DESK],
  // The platform's own staff may change every device and what is produced.
  ["owner", "/kelvra-x/things", DESK],
  ["generic", "/things", DESK],
  ["generic", "/alerts?section=user", DESK],
  ["generic", "/user-management/users/view", DESK],
  // Its plan has no remote control.
  ["lean", "/panel-view", DESK],
  ["lean", "/map-view", DESK],
  ["lean", "/detailed-view", PHONE],
])(
  "%s may only look, and finds nothing at %s that changes something (%i px)",
  async (login, address, width) => {
    await open(login, address, width);
    expect(refusalIn(), "instead of the page").toBeUndefined();
    sent.length = messages.length = 0;
    await triesAll();
  },
);

test.each([
  "/iot-platform/user-management/users/1100003/edit",
  "/iot-platform/user-management/users/add",
  "/iot-platform/customer-management/contacts/new",
  "/iot-platform/customer-management/3002/details/address/edit",
  "/iot-platform/customer-management/3001/applications/all/users/add",
  "/iot-platform/things/add",
])("who may only look can't open the form at %s by its address", async (address) => {
  const fieldsFor = async (login: string) => {
    await open(login, address);
    return offered(fields).map(nameOf);
  };
  expect(await fieldsFor("partner")).not.toEqual([]);
  expect(await fieldsFor("viewer")).toEqual([]);
});
