import { expect, test } from "vitest";
import type { Event, Thing } from "@/data/records";
import { ruleTextOf, tagAndAmountOf, tagTextOf } from "./event-texts";

const thing: Thing = { id: 1, name: "Mill - 2", category: 18 };

test.each([
  [["DG Status", "DG On"], "DG Started", "Mill - 2 - on", "DG Started", "DG On", "DG On"],
  [["Fault"], "Low Oil", "", "Low Oil", "Fault: Low Oil", "Fault: Low Oil"],
  [["Fault"], undefined, "Mill - 2 - Low Oil", " - Low Oil", "Fault", "Fault"],
  [["Fuel", "Fuel Theft"], undefined, "Mill - 2 - 12 L", " - 12 L", "Fuel Theft", "Fuel Theft - 12.00 L"],
  [["Fuel"], undefined, "", "", "", ""],
])(
  "an event with the tags %j, of the rule %s, reads by its rule, by its tag, and with its amount",
  (...one) => {
    const [tags, rule_template_name, message, ...texts] = one;
    const event = { tags, message, details: { rule_template_name } } as Event;
    expect([ruleTextOf(event, thing), tagTextOf(event), tagAndAmountOf(event, thing)]).toEqual(texts);
  },
);
