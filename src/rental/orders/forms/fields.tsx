import type { ReactNode } from "react";
import InfoCircleOutlined from "@ant-design/icons/InfoCircleOutlined";
import { searchByLabel } from "@/kit/controls/options";
import { uniqBy } from "es-toolkit";
import { Select } from "@/kit/controls/plain";
import { AntInfoModal } from "@/kit/feedback/AntInfoModal";
import type { Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import type { OrderFormProps } from "../host";
import type { People } from "../people";
import type { OfferedThing } from "./things";
import "./forms.css";

/** Of every form about an order, also while its order is loaded. */
export const frameOf = ({ onClose }: Pick<OrderFormProps, "onClose">) => ({
  closable: true,
  width: window.innerWidth >= 1280 ? 743 : window.innerWidth >= 800 ? 656 : 390,
  onClose,
});

export const InfoButton = ({ about, children }: { about: string; children: ReactNode }) => (
  <button
    type="button"
    className="klvr-icon-button klvr-icon-button-quiet"
    aria-label={`About ${about}`}
    onClick={() => AntInfoModal({ type: "info", title: "info", content: children })}
  >
    <InfoCircleOutlined />
  </button>
);

/** Says why a select has nothing to offer. */
export const MissingNotice = ({ what, answer }: { what: string; answer: Answer<unknown> }) =>
  answer.failure && (
    <FailedNotice
      isLine
      message={`${what} could not be loaded.`}
      failure={answer.failure}
      onRetry={answer.retry}
    />
  );

interface CustomerProps {
  id?: string;
  people: People;
  value?: number;
  /** The name of a customer whom the list lacks. */
  knownAs?: string;
  disabled?: boolean;
  onChange(customer_id: number): void;
}

/** Only active customers get new orders. */
export const CustomerSelect = ({ people, knownAs, ...select }: CustomerProps) => (
  <Select<number>
    {...select}
    placeholder="Select a customer"
    showSearch={searchByLabel}
    options={people.customerOptions
      .filter(({ value, isActive }) => isActive || value === select.value)
      .map(({ value, label }) => ({ value, label }))}
    labelRender={({ label, value }) => label ?? knownAs ?? value}
  />
);

interface ThingsProps {
  id?: string;
  value: readonly OfferedThing[];
  answer: Answer<readonly OfferedThing[]>;
  placeholder: string;
  disabled?: boolean;
  /** A new choice takes the place of the former. */
  isSingle?: boolean;
  onChange(things: OfferedThing[]): void;
}

const SHOWN_TAGS = 3;

export function ThingsSelect({ value, answer, isSingle, onChange, ...select }: ThingsProps) {
  const things = uniqBy([...(answer.data ?? []), ...value], ({ id }) => id);
  const isLoading = !select.disabled && !answer.hasCome && !answer.hasFailed;
  const choose = (ids: number[]) =>
    onChange(ids.flatMap((id) => things.find((thing) => thing.id === id) ?? []));
  const common = {
    ...select,
    showSearch: searchByLabel,
    loading: isLoading,
    notFoundContent: isLoading ? "Loading..." : answer.hasCome ? "No things available" : null,
    options: things.map(({ id, name, group_name }) => ({
      value: id,
      label: group_name ? `${name} [${group_name}]` : name,
    })),
  };
  return (
    <>
      {isSingle ? (
        <Select<number> {...common} value={value.at(-1)?.id} onChange={(id) => choose([id])} />
      ) : (
        <Select<number[]>
          {...common}
          mode="multiple"
          maxTagCount={SHOWN_TAGS}
          maxTagPlaceholder={`+ ${value.length - SHOWN_TAGS} things selected`}
          value={value.map(({ id }) => id)}
          onChange={choose}
        />
      )}
      <MissingNotice what="The things" answer={answer} />
    </>
  );
}
