export { applicationChoices, type Choice, customerChoices, partnerChoices } from "./choices";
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
