import { differenceBy, groupBy, orderBy } from "es-toolkit";
import type { Event } from "@/data/records";
import { formatTime, now } from "@/data/time";

export type NotificationCategory = "Fault" | "Violation" | "Activity" | "Maintenance";

export interface NotificationItem {
  message: string;
  thing_id: number;
  timestamp: number;
  category: NotificationCategory;
  /** The work order that it is about. */
  service_id?: number;
}

const countedTags = ["Fault", "Fault OK", "Activity", "Maintenance", "Violation"];

/** Of all that happens on the platform, what people are told about. */
const isNotification = ({ entity_type, tags }: Event, ofAnything = false) =>
  (ofAnything || entity_type === "thing") && Boolean(tags?.some((tag) => countedTags.includes(tag)));

function categoryOf(tags: string[]): NotificationCategory {
  if (tags.includes("Fault") || tags.includes("Fault OK")) return "Fault";
  if (tags.includes("Violation")) return "Violation";
  return tags.includes("Activity") ? "Activity" : "Maintenance";
}

/** The store's events are not only about things. */
export const notificationsOf = (events: Event[] = [], ofAnything = false): NotificationItem[] =>
  events
    .filter((event) => isNotification(event, ofAnything))
    .map(({ message = "", entity_id, generated_at, tags = [], details }) => ({
      message,
      thing_id: Number(entity_id),
      timestamp: generated_at,
      category: categoryOf(tags),
      service_id: details?.service_id,
    }));

const identityOf = ({ message, thing_id, timestamp, category }: NotificationItem) =>
  [timestamp, thing_id, category, message].join(" ");

/** Puts what is told live in front. What an answer holds already may be told a moment later. */
export const withNews = (known: readonly NotificationItem[], news: readonly NotificationItem[]) => [
  ...differenceBy(news, known, identityOf),
  ...known,
];

export const newestOf = (items: NotificationItem[], count?: number) =>
  orderBy(items, ["timestamp"], ["desc"]).slice(0, count);

export interface DayOfNotifications {
  day: string;
  items: NotificationItem[];
}

/** By the user's days, the newest first. */
export function groupByDay(items: NotificationItem[]): DayOfNotifications[] {
  const byDay = groupBy(newestOf(items), ({ timestamp }) => formatTime(timestamp, "dddd, MMMM DD, YYYY"));
  return Object.entries(byDay).map(([day, ofDay]) => ({ day, items: ofDay }));
}

const DAY = 86_400;

export const allQuery = { get_details: true, exclude_count: true };

export function lastDayQuery() {
  const at = now();
  return {
    get_details: true,
    generated_after: at - DAY,
    generated_before: at,
    exclude_count: true,
  };
}
