import { figureText, NO_VALUE } from "@/data/generator-figures";
import type { Event, Thing } from "@/data/records";

/** What a message says behind the thing's name, which may hold a dash itself: "Mill - 2 - 25.5 L". */
export function newsOf({ message = "" }: Event, { name }: Thing): string | undefined {
  const text = message.startsWith(`${name} - `) ? message.slice(name.length) : message;
  return text.split(" - ")[1];
}

/** What the rule is called that noticed it, else what its message says. */
export function ruleTextOf(event: Event, thing: Thing): string {
  const news = newsOf(event, thing);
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
export function tagAndAmountOf(event: Event, thing: Thing): string {
  const [number, unit] = newsOf(event, thing)?.split(" ") ?? [];
  const amount = figureText(number, unit);
  return amount === NO_VALUE ? tagTextOf(event) : `${tagTextOf(event)} - ${amount}`;
}
