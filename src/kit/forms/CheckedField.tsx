import { type ComponentProps, createContext, useContext, useState } from "react";
import { Field } from "./Field";

/** A save was stopped: now all fields say what is wrong with them, not only the changed ones. */
export const WasStopped = createContext(false);

interface Props extends ComponentProps<typeof Field> {
  value: unknown;
}

/** A `Field` that says what is wrong with its value once that was changed, or a save was stopped. */
export function CheckedField({ value, error, ...field }: Props) {
  const [first] = useState(value);
  const [isChanged, setChanged] = useState(false);
  if (!isChanged && value !== first) setChanged(true);
  const isDue = useContext(WasStopped) || isChanged;
  return <Field {...field} error={isDue && error} />;
}
