import type { ReactNode } from "react";
import { Asking } from "@/kit/feedback/Asking";
import { neighbourhoodOf, positionOf } from "@/kit/maps/geometry";
import { knownPlaceOf, placeOf } from "../../pieces/pointers";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { getShortAddress } from "../../pieces/widgets/thing-view";

interface Props extends Pick<SubViewProps, "thing" | "row"> {
  children(address: string): ReactNode;
}

/** Where a thing is, in words; what is known without the place service stands in until that has answered. */
export function CurrentAddress({ thing, row, children }: Props) {
  const position = positionOf(placeOf(thing, row));
  if (!position) return null;
  return (
    <Asking ask={() => getShortAddress(position)} question={neighbourhoodOf(position)} keepsAnswer>
      {({ data }) => {
        const address = data || knownPlaceOf(thing, row);
        return address && children(address);
      }}
    </Asking>
  );
}
