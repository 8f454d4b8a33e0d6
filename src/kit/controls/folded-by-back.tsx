import { type ComponentType, useState } from "react";
import { isPhone } from "@/data/screen";
import { BackCloses } from "./BackCloses";

interface Unfolding {
  open?: boolean;
  onOpenChange?(isOpen: boolean, ...more: unknown[]): void;
}

/** A control that unfolds a menu or a list over the page. On a phone, Back is how people close that. */
export const foldedByBack = <Props extends object>(control: ComponentType<Props>) => {
  const Control = control as ComponentType<Unfolding>;
  return function FoldedByBack(given: Props) {
    const props: Unfolding = given;
    const [isUnfolded, setUnfolded] = useState(false);
    const isOpen = props.open ?? isUnfolded;
    const change = (isOpening: boolean, ...more: unknown[]) => {
      setUnfolded(isOpening);
      props.onOpenChange?.(isOpening, ...more);
    };
    const isOnPhone = isPhone();
    return (
      <>
        {isOpen && isOnPhone && <BackCloses onBack={() => change(false)} />}
        <Control {...props} {...(isOnPhone && { open: isOpen, onOpenChange: change })} />
      </>
    );
  };
};
