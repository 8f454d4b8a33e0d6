import { useState } from "react";
import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { choose, entriesIn, press, type } from "@/kit/fake-user";
import { type Draft, recordOf } from "./draft";
import { TermsFields } from "./TermsFields";

test("each price, count and day of a subscription is sent as it was entered", async () => {
  const entered = { draft: {} as Draft };
  function Form() {
    const [draft, setDraft] = useState(entered.draft);
    entered.draft = draft;
    const change = (entry: Draft) => setDraft({ ...draft, ...entry });
    return (
      <form>
        <TermsFields draft={draft} symbol="$" onChange={change} />
      </form>
    );
  }
  render(<Form />);
  await press("Paid");
  await choose("Billing Frequency", "Quarterly");
  type("Price Per Thing", "240");
  type("Fixed Price", "900");
  type("Number of Billing Cycles", "6");
  type("Billed Things", "12");
  type("Buffer Period (Days)", "5");
  await choose("Preferred Billing Days", "2 a month");
  type("Day 1", "5");
  type("Day 2", "20");
  const sent = {
    plan_type: "paid",
    billing_freq: "quarterly",
    price_per_thing: 240,
    fixed_price: 900,
    no_of_billing_cycle: 6,
    max_things: 12,
    buffer_period: 5,
    no_preferred_dates: 2,
    preferred_dates: [5, 20],
    is_past_entry: false,
  };
  expect(recordOf(entered.draft, "subscription")).toEqual(sent);
  await press("Forever");
  expect(recordOf(entered.draft, "subscription")).toEqual({ ...sent, no_of_billing_cycle: 0 });
  // A trial costs nothing, however long it is.
  await press("Free Trial");
  expect(entriesIn("form").map((entry) => entry.split(":")[0])).toEqual([
    "Plan Type *",
    "Billing Frequency",
    "Billed Things",
    "Buffer Period (Days)",
    "Preferred Billing Days",
    "Day 1",
    "Day 2",
  ]);
});
