import type { ContactKind } from "@/data/contacts";
import { AntInput } from "../controls/AntInput";
import { InputPhone } from "../controls/InputPhone";
import type { Verification } from "./ContactVerification";

interface Props {
  id: string;
  kind: ContactKind;
  verification: Verification;
  /** Enter was pressed in an address. */
  onEnter?(): void;
}

/** Where the address or number that is to be confirmed is typed. */
export const ContactControl = ({ id, kind, verification: { value, change }, onEnter }: Props) =>
  kind === "email" ? (
    <AntInput
      id={id}
      type="email"
      autoComplete="email"
      value={value}
      onChange={(event) => change(event.target.value)}
      onPressEnter={onEnter}
    />
  ) : (
    <InputPhone id={id} value={value} onChange={change} />
  );
