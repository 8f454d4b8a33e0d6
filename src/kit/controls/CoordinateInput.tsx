import type { ComponentProps } from "react";
import { NumberInput } from "./NumberInput";

interface Props extends Omit<ComponentProps<typeof NumberInput>, "comma" | "takes"> {
  axis: "latitude" | "longitude";
}

const furthest = { latitude: 90, longitude: 180 };

/** Degrees north or east. */
export const CoordinateInput = ({ axis, ...input }: Props) => (
  <NumberInput comma="decimal" takes={(degrees) => Math.abs(Number(degrees)) <= furthest[axis]} {...input} />
);
