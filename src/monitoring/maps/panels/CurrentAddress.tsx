import type { ReactNode } from "react";
import { Asking } from "@/kit/feedback/Asking";
import { neighbourhoodOf, positionOf } from "@/kit/maps/geometry";
import { placeOf } from "../../pieces/pointers";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { getShortAddress } from "../../pieces/widgets/thing-view";

interface Props extends Pick<SubViewProps, "thing" | "row"> {
  children(address: string): ReactNode;
}

/** Where a thing is, in words; what is stored about it stands in until the place service has answered. */
export function CurrentAddress({ thing, row, children }: Props) {
  const position = positionOf(placeOf(thing, row));
  if (!position) return null;
  return (
    <Asking ask={() => getShortAddress(position)} question={neighbourhoodOf(position)} keepsAnswer>
      {({ data }) => {
        const address = data || thing.address;
        return address && children(address);
      }}
    </Asking>
  );
}
