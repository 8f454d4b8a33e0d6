export { type Day, type DayOptions, type DayRows, daysOfThings } from "./days";
export { ratioOf, sumOfKnown, Values } from "./Values";
