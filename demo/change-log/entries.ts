import { once } from "es-toolkit";
import { type Account, accounts } from "../accounts";
import { customerOf, customers, type DemoCustomer } from "../customers";
import { assetsOf } from "../world/assets";
import { DAY } from "../world/calendar";
import { startedAt } from "../world/clock";
import { between, choose } from "../world/noise";

/** What was done, to follow the name of who did it. */
export interface Change {
  customer: DemoCustomer;
  activity: string;
  deed: string;
}

export interface LoggedChange extends Change {
  user: Account;
  time: number;
}

export const entityOf = ({ activity }: Change) => /Device|Thing|User/.exec(activity)?.[0].toLowerCase();

function pastDeeds(customer: DemoCustomer): [activity: string, deed: string][] {
  const thing = assetsOf(customer)[0]!.name;
  return [
    ["changeThingConfig", `changed the configuration of {{${thing}}}`],
    ["assignDevice", "assigned {{2}} devices"],
    ["addCustomerUsers", "added the user {{Asha Menon}}"],
    ["modifyApplicationFeatures", "changed the features of {{DG Monitoring}}"],
    ["modifyBillingAddress", "changed the billing address"],
    ["createThing", `added the thing {{${thing}}}`],
  ];
}

/** The newest first. Partners have looked after their customers for some months. */
export const loggedChanges = once((): LoggedChange[] =>
  customers
    .filter(({ owns }) => Object.keys(owns).length > 0 && Math.max(...Object.values(owns).map(Number)) < 100)
    .flatMap((customer) => {
      const partner = customerOf(customer.vendor_id);
      const user = accounts.find(({ client_id }) => client_id === partner?.id) ?? accounts[0]!;
      return Array.from({ length: 8 }, (_, age) => {
        const [activity, deed] = choose(pastDeeds(customer), customer.id, age);
        const time = startedAt - Math.floor(between(0, 2 * (age + 0.3) ** 2, customer.id, age, 1) * DAY);
        return { customer, activity, deed, user, time };
      });
    })
    .toSorted((one, other) => other.time - one.time),
);
