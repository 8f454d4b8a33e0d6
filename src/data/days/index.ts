export { type Day, type DayOptions, type DayRows, daysOfThings, isOfDay } from "./days";
export { litresAt, ratioOf, sumOfKnown, Values } from "./Values";
