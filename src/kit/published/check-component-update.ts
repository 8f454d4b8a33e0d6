import { isValidElement } from "react";
import { isEqualWith } from "es-toolkit";

/** Elements know where they were made; only what they show counts. */
const sameElement = (one: unknown, other: unknown): boolean | undefined =>
  isValidElement(one) && isValidElement(other)
    ? one.type === other.type && one.key === other.key && same(one.props, other.props)
    : undefined;

const same = (one: unknown, other: unknown) => isEqualWith(one, other, sameElement);

/** Whether a kit component renders again: always, unless `optimized` and nothing it is given has changed. */
export function checkComponentUpdate(
  optimized: boolean | undefined,
  props: unknown,
  state: unknown,
  nextProps: unknown,
  nextState: unknown,
): boolean {
  return !optimized || !same(props, nextProps) || !same(state, nextState);
}
