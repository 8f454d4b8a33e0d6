import { useState } from "react";

/**
 * Another number whenever something opens or closes: as its `key`, the content starts anew, also when it is opened again
 * while it closes. A closing dialog doesn't draw its content, so whether it is open would be no such key.
 */
export function useOpenings(isOpen: boolean): number {
  const [state, setState] = useState({ isOpen, count: 0 });
  if (state.isOpen !== isOpen) setState({ isOpen, count: state.count + 1 });
  return state.count;
}
