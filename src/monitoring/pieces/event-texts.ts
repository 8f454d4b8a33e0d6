import { figureText, NO_VALUE } from "@/data/generator-figures";
import type { Event } from "@/data/records";

/** What a message says behind the thing's name. */
const newsOf = ({ message }: Event) => message?.split(" - ")[1];

/** What the rule is called that noticed it, else what its message says. */
export function ruleTextOf(event: Event): string {
  const news = newsOf(event);
  return event.details?.rule_template_name || (news ? ` - ${news}` : "");
}

/** These tags only sort an event; the one that is left says what happened. */
const sorting = ["Fuel", "DG Status", ""];
export function tagTextOf({ tags, details }: Event): string {
  const tag = tags?.find((one) => !sorting.includes(one)) ?? "";
  const isFault = tag === "Fault" || tag === "Fault OK";
  return isFault && details?.rule_template_name ? `${tag}: ${details.rule_template_name}` : tag;
}

/** What happened, and how much of it where the message begins with a number: "Fuel Filled - 25.50 L". */
export function tagAndAmountOf(event: Event): string {
  const [number, unit] = newsOf(event)?.split(" ") ?? [];
  const amount = figureText(number, unit);
  return amount === NO_VALUE ? tagTextOf(event) : `${tagTextOf(event)} - ${amount}`;
}
