import { MoreMenu } from "@/kit/actions/MoreMenu";
import { functionalLabel, FunctionalStatus } from "./functional-status";

interface Props {
  name: string;
  status?: string;
  /** The menu lists the present status, too. */
  withCurrent?: boolean;
  /** Only the label, for somebody who may not change it. */
  readOnly?: boolean;
  onChoose(status: string): void;
}

export function FunctionalStatusMenu({ name, status, withCurrent, readOnly, onChoose }: Props) {
  if (readOnly) return functionalLabel(status);
  const items = Object.entries(FunctionalStatus)
    .filter(([key]) => withCurrent || key !== status)
    .map(([key, label]) => ({ key, label }));
  return (
    <span className="thing-inline">
      {functionalLabel(status)}
      <MoreMenu label={`Change the functional status of ${name}`} items={items} onChoose={onChoose} />
    </span>
  );
}
