import { Component, createRef, type FocusEvent, type SyntheticEvent } from "react";
import { Input, type InputRef, Space } from "antd";
import { digitsOf } from "@/data/contacts";
import { classes } from "./classes";
import { callingCode, countryNames, countryOf } from "./countries";
import { searchByLabelOrValue } from "./options";
import { isOfWindow } from "./own-focus";
import { isWholePhone, readPhone } from "./read-phone";
import { refuseEntry } from "./refuse-entry";
import { AutoComplete, Select } from "./Select";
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
  /** Stands in place of the calling code while a country is chosen. */
  searchPlaceholder?: string;
  disabled?: boolean;
  /** Numbers to offer while one is typed, as `value` is written. */
  known?: readonly { value: string; label: string }[];
  disableCountryCode?: boolean;
  /** Said when the field is left with a part of a number. */
  refusal?: string;
  containerClass?: string;
  inputClass?: string;
}

interface State {
  chosen: string;
  /** What was chosen before the text was typed: a country that a number brings goes with it. */
  former?: string;
  /** The text itself, while it can't be read or is still being composed. */
  typed?: string;
  isChoosing?: boolean;
}

/** Fewer digits are part of too many numbers. */
const OFFERING = 3;

/** "98765 43210": ten digits in two halves, others in threes. */
const grouped = (digits: string) =>
  digits.length > 8 ? `${digits.slice(0, 5)} ${digits.slice(5)}` : digits.replace(/(\d{3})(?=\d)/g, "$1 ");

/** A phone number behind the calling code of its country. */
export class InputPhone extends Component<Props, State> {
  override state: State = { chosen: this.props.country?.toLowerCase() || "in" };

  /** A change event brings only a copy of the field, which keeps the text as it was typed. */
  private readonly field = createRef<InputRef>();
  private typing?: { digitsBehind: number };
  /** What stood there when the field was entered. */
  private before = "";
  private isAllMarked = false;

  /** Grouping changes the text under the cursor: it goes back to the digit it stood at. */
  override componentDidUpdate() {
    const input = this.field.current?.input;
    if (!this.typing || !input) return;
    const digitsBefore = digitsOf(input.value).length - this.typing.digitsBehind;
    this.typing = undefined;
    const place =
      new RegExp(`^(?:\\D*\\d){${Math.max(digitsBefore, 0)}}`).exec(input.value)?.[0].length ??
      input.value.length;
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
    this.setState({ chosen, former: undefined });
    this.report(chosen, national);
  };

  onNumber = (input: HTMLInputElement, isComposing: boolean) => {
    const text = input.value;
    // Who types over the whole text begins anew, as in an empty field.
    const country = (this.isAllMarked && this.state.former) || this.country();
    const read = readPhone(text, country);
    const typed = isComposing || !read ? text : undefined;
    const behind = text.slice(input.selectionStart ?? text.length);
    this.typing = typed === undefined ? { digitsBehind: digitsOf(behind).length } : undefined;
    const { former = country } = this.state;
    const chosen = text ? (read?.country ?? country) : former;
    this.setState({ typed, chosen, former: text ? former : undefined });
    this.report(chosen, read?.national ?? "");
  };

  private readonly noteMarked = ({ currentTarget }: SyntheticEvent<HTMLInputElement>) => {
    const { value, selectionStart, selectionEnd } = currentTarget;
    this.isAllMarked = value !== "" && selectionStart === 0 && selectionEnd === value.length;
  };

  private readonly enter = (event: FocusEvent) => {
    if (isOfWindow(event) || event.currentTarget.contains(event.relatedTarget)) return;
    this.before = this.props.value ?? "";
  };

  /** The country may be chosen after the number. */
  private readonly leave = (event: FocusEvent) => {
    if (isOfWindow(event) || event.currentTarget.contains(event.relatedTarget)) return;
    const { value = "", onChange, keyName, keyIndex, Index, index } = this.props;
    const country = this.country();
    const isWhole = value === this.before || isWholePhone({ country, national: this.national(country) });
    if (isWhole && this.state.typed === undefined) return;
    this.setState({ typed: undefined });
    onChange?.(this.before, keyName, keyIndex, Index ?? index);
    refuseEntry(this.props.refusal);
  };

  private drawNumber(country: string) {
    const { id, placeholder, disabled, known, inputClass } = this.props;
    const national = this.national(country);
    const text = this.state.typed ?? grouped(national);
    const input = (
      <Input
        ref={this.field}
        id={id}
        aria-label={id ? undefined : placeholder || "Phone number"}
        type="tel"
        autoComplete="off"
        className={inputClass}
        placeholder={placeholder}
        disabled={disabled}
        value={text}
        onSelect={this.noteMarked}
        onChange={({ target, nativeEvent }) =>
          this.onNumber(target, (nativeEvent as InputEvent).isComposing === true)
        }
        onCompositionEnd={({ currentTarget }) => this.onNumber(currentTarget, false)}
      />
    );
    if (!known) return input;
    const whole = callingCode(country) + national;
    return (
      <AutoComplete
        value={text}
        disabled={disabled}
        popupMatchSelectWidth={false}
        options={known.filter(
          ({ value }) => national.length >= OFFERING && value !== whole && value.includes(national),
        )}
        onSelect={(number: string) => this.props.onChange?.(number)}
      >
        {input}
      </AutoComplete>
    );
  }

  override render() {
    const { disabled, disableCountryCode, countryCodeEditable = true, enableSearch = true } = this.props;
    const country = this.country();
    const hint = enableSearch && this.state.isChoosing && this.props.searchPlaceholder;
    return (
      <Space.Compact
        block
        className={classes("klvr-phone", this.props.containerClass)}
        onFocus={this.enter}
        onBlur={this.leave}
      >
        {!disableCountryCode && (
          <Select
            aria-label="Country code"
            value={country}
            disabled={disabled || !countryCodeEditable}
            showSearch={enableSearch && searchByLabelOrValue}
            popupMatchSelectWidth={280}
            options={countryNames().map((entry) => ({
              value: entry.country,
              label: `${entry.name} +${callingCode(entry.country)}`,
            }))}
            className={hint ? "klvr-phone-search" : undefined}
            labelRender={() => hint || `+${callingCode(country)}`}
            onOpenChange={(isChoosing) => this.setState({ isChoosing })}
            onChange={this.onCountry}
          />
        )}
        {this.drawNumber(country)}
      </Space.Compact>
    );
  }
}
