import type { ReactNode } from "react";

interface Props<Value> {
  value: Value;
  options: readonly { value: Value; name: string; picture: ReactNode }[];
  onChange(value: Value): void;
}

export const OptionCardSelector = <Value extends string>({ value, options, onChange }: Props<Value>) => (
  <div className="thing-option-cards">
    {options.map((option) => (
      <button
        key={option.value}
        type="button"
        aria-pressed={option.value === value}
        onClick={() => onChange(option.value)}
      >
        {option.picture}
        {option.name}
      </button>
    ))}
  </div>
);
