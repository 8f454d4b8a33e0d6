/** What a chart calls a state: 1 is on. */
export const onOffText = (value: unknown) => (value === 1 ? "On" : "Off");

/** The label of a tick on an axis of states. */
export function onOffLabel(this: { value: number | string }) {
  return onOffText(this.value);
}
