export { applicationChoices, type Choice, customerChoices, firstPartner, partnerChoices } from "./choices";
export { onDayCount, tellDayCount } from "./day-count";
export {
  allQuery,
  countNotifications,
  groupByDay,
  lastDayQuery,
  newestOf,
  type NotificationCategory,
  type NotificationItem,
  notificationsOf,
} from "./items";
export { type EventChoice, type EventViewer, eventViewerOf, requestEvents, workOrderPath } from "./requests";
