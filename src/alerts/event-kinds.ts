/** The kinds of events, as the filters of rules and of notifications offer them. */
export const eventKinds = [
  { value: "Activity", title: "Activity" },
  { value: "Fault", title: "Faults" },
  { value: "Maintenance", title: "Maintenance" },
  { value: "Violation", title: "Violation" },
];
