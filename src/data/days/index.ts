export { type Day, type DayOptions, type DayRows, daysOfThings, isOfDay } from "./days";
export { ratioOf, sumOfKnown, Values } from "./Values";
