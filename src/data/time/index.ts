/**
 * Time as the whole application handles it: an instant is a number of Unix seconds, as the
 * platform writes it, and all calendar work happens in the user's time zone, whatever the
 * phone's zone is. Only charts count in milliseconds.
 */
export * from "./calendar";
export * from "./format";
export * from "./platform-clock";
export * from "./preference";
export * from "./ranges";
export * from "./renewal";
export {
  customerZone,
  instantOf,
  inZone,
  isOnCustomersClock,
  offsetAt,
  phoneZone,
  setCustomerZone,
  setUserZone,
  userZone,
  wallClock,
} from "./zone";
