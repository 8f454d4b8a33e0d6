export { applicationChoices, type Choice, customerChoices, firstPartner, partnerChoices } from "./choices";
export { onDayCount, tellDayCount } from "./day-count";
export {
  allQuery,
  groupByDay,
  lastDayQuery,
  newestOf,
  type NotificationCategory,
  type NotificationItem,
  notificationsOf,
  withNews,
} from "./items";
export { type EventChoice, type EventViewer, eventViewerOf, requestEvents, workOrderPath } from "./requests";
