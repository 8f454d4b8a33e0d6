import { expect, test } from "vitest";
import { withOtherTypes } from "@/customers/editor/applications";
import { detailsProblem, formatAssignApplication } from "@/customers/editor/checks";
import { draftOf, recordOf } from "@/customers/editor/draft";
import { offerOf } from "@/customers/editor/offer";
import { partnerOf } from "@/customers/editor/parties";
import * as paths from "@/data/paths/customers";
import type { ApplicationCatalogue } from "@/data/records";
import type { Endpoint } from "@/data/requests/endpoint";
import { accessRecordOf } from "../access";
import { account, answerTo } from "../call-as";

function as(login: string) {
  const user = account(login);
  const call = <Answer>(operation: Endpoint<string, Answer>, id = user.client_id, body = {}): Answer =>
    JSON.parse(JSON.stringify(answerTo(user, operation, id, JSON.parse(JSON.stringify(body)))));
  return { user, call };
}

test.each(["partner", "plain", "rental", "installer", "storehub", "showroom", "owner"])(
  "what %s opens in the editor and saves untouched stays as it was, for every customer",
  (login) => {
    const { user, call } = as(login);
    const { client_id } = user;
    const viewer = {
      client_id,
      side: client_id === 1 ? ("owner" as const) : ("partner" as const),
      isRentalStore: client_id === 2067,
      isTestDrive: client_id === 2325,
      isTerritoryEnabled: true,
    };
    const catalogue = call(paths.allApplications) as ApplicationCatalogue;
    const listed = call(paths.clientCustomersList).customers!;
    expect(listed.length).toBeGreaterThan(0);
    for (const customer of listed) {
      const look = () => [call(paths.customerInfo, customer.id), accessRecordOf(user, customer.id)] as const;
      const before = look();
      const [info] = before;
      const partner = partnerOf(customer.vendor_id!, call(paths.customerInfo, customer.vendor_id));
      const draft = draftOf(customer, info);
      const offer = offerOf(
        catalogue,
        viewer,
        partner,
        draft.details.customer_type,
        info.application_details,
      );
      const { applications } = draft;
      expect(withOtherTypes(applications, { former: offer, offer })).toEqual(applications);
      expect(detailsProblem(draft.details, offer) ?? formatAssignApplication(applications)).toBeUndefined();
      expect(call(paths.editCustomer, customer.id, recordOf(draft, offer, info))).toEqual({
        status: "success",
      });
      expect(look()).toEqual(before);
    }
    expect(call(paths.clientCustomersList).customers).toEqual(listed);
  },
);

const record = (customer_name: string, plan_id = 2) => ({
  customer_name,
  customer_type: [5],
  application_details: [{ application_id: 16, plan_id }],
});

test.each([
  ["guest", [record("Fresh")], /not authorised/],
  ["generators", [record("Fresh")], /not authorised/],
  ["partner", [record("Fresh"), record("skyline towers")], /named skyline towers already/],
  ["partner", [record("Fresh"), record("Fresh")], /same name/],
  ["rental", [record("Fresh", 3)], /not yours to sell/],
])("%s adds none of a list that is refused (%#)", (login, records, objection) => {
  expect(as(login).call(paths.createCustomer, 0, records).message).toMatch(objection);
  const { customers } = as("owner").call(paths.clientCustomersList);
  expect(customers!.map(({ name }) => name)).not.toContain("Fresh");
});

test("nobody edits another partner's customer, or what their own firm was sold", () => {
  const { call } = as("partner");
  expect([3003, 1100].map((id) => call(paths.editCustomer, id, record("Mine")).status)).toEqual([403, 403]);
});
