export { type Day, type DayOptions, type DayRows, daysOfThings } from "./days";
export { litresAt, ratioOf, Values } from "./Values";
