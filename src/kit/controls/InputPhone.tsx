import { Component, createRef } from "react";
import { Input, type InputRef, Select, Space } from "antd";
import { digitsOf } from "@/data/contacts";
import { classes } from "./classes";
import { callingCode, countryNames, countryOf } from "./countries";
import { searchByLabel } from "./options";
import "./InputPhone.css";

interface Props {
  /** The country to start with, such as "in". */
  country?: string;
  /** Digits with the country's code in front, with or without "+". */
  value?: string;
  placeholder?: string;
  /** The number as digits with the country's code, empty when nothing is typed; then the caller's own three marks. */
  onChange?: (value: string, keyName?: string, keyIndex?: number, index?: number) => void;
  keyName?: string;
  keyIndex?: number;
  Index?: number;
  index?: number;
  id?: string;
  countryCodeEditable?: boolean;
  enableSearch?: boolean;
  disabled?: boolean;
  disableCountryCode?: boolean;
  containerClass?: string;
  inputClass?: string;
}

interface State {
  chosen: string;
}

/** "98765 43210": ten digits in two halves, others in threes. */
const grouped = (digits: string) =>
  digits.length > 8 ? `${digits.slice(0, 5)} ${digits.slice(5)}` : digits.replace(/(\d{3})(?=\d)/g, "$1 ");

/** A phone number behind the calling code of its country. */
export class InputPhone extends Component<Props, State> {
  override state: State = { chosen: this.props.country?.toLowerCase() || "in" };

  /** A change event brings only a copy of the field, which keeps the text as it was typed. */
  private readonly field = createRef<InputRef>();
  private typing?: { digitsBefore: number };

  /** Grouping changes the text under the cursor: it goes back behind the digit it stood at. */
  override componentDidUpdate() {
    const input = this.field.current?.input;
    if (!this.typing || !input) return;
    const { digitsBefore } = this.typing;
    this.typing = undefined;
    const place =
      new RegExp(`^(?:\\D*\\d){${digitsBefore}}`).exec(input.value)?.[0].length ?? input.value.length;
    input.setSelectionRange(place, place);
  }

  private country() {
    return countryOf(digitsOf(this.props.value ?? ""), this.state.chosen) ?? this.state.chosen;
  }

  private report(country: string, national: string) {
    const { onChange, keyName, keyIndex, Index, index } = this.props;
    onChange?.(national && callingCode(country) + national, keyName, keyIndex, Index ?? index);
  }

  private national(country: string) {
    return digitsOf(this.props.value ?? "").slice(callingCode(country).length);
  }

  onCountry = (chosen: string) => {
    const national = this.national(this.country());
    this.setState({ chosen });
    this.report(chosen, national);
  };

  onNumber = (input: HTMLInputElement) => {
    const text = input.value;
    const digits = digitsOf(text);
    this.typing = { digitsBefore: digitsOf(text.slice(0, input.selectionStart ?? text.length)).length };
    // A pasted number may bring its own country.
    const brought = text.trim().startsWith("+") ? countryOf(digits, this.country()) : undefined;
    if (brought) this.setState({ chosen: brought });
    this.report(brought ?? this.country(), brought ? digits.slice(callingCode(brought).length) : digits);
  };

  override render() {
    const {
      placeholder,
      disabled,
      disableCountryCode,
      countryCodeEditable = true,
      enableSearch,
    } = this.props;
    const country = this.country();
    return (
      <Space.Compact block className={classes("klvr-phone", this.props.containerClass)}>
        {!disableCountryCode && (
          <Select
            aria-label="Country code"
            value={country}
            disabled={disabled || !countryCodeEditable}
            showSearch={enableSearch && searchByLabel}
            popupMatchSelectWidth={280}
            options={countryNames().map((entry) => ({
              value: entry.country,
              label: `${entry.name} +${callingCode(entry.country)}`,
            }))}
            labelRender={() => `+${callingCode(country)}`}
            onChange={this.onCountry}
          />
        )}
        <Input
          ref={this.field}
          id={this.props.id}
          aria-label={this.props.id ? undefined : placeholder || "Phone number"}
          type="tel"
          autoComplete="off"
          className={this.props.inputClass}
          placeholder={placeholder}
          disabled={disabled}
          value={grouped(this.national(country))}
          onChange={(event) => this.onNumber(event.target)}
        />
      </Space.Compact>
    );
  }
}
