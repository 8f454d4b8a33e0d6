import type { Ref } from "react";
import { countries, countryOf, type Country } from "./countries";
import { isMobileNumber } from "./identifier";

interface Props {
  hidden: boolean;
  value: string;
  country: Country;
  isRefused: boolean;
  field?: Ref<HTMLInputElement>;
  onChange(text: string): void;
  onCountryChange(country: Country): void;
}

/** The dial code joins in as soon as the text looks like a number without one. */
export function IdentifierEntry({
  hidden,
  value,
  country,
  isRefused,
  field,
  onChange,
  onCountryChange,
}: Props) {
  const needsDialCode = isMobileNumber(value) && !value.startsWith("+");
  return (
    <div id="mob_form" hidden={hidden}>
      <label className="klvr-label" htmlFor="mobile_email">
        Email or Mobile
      </label>
      <div className="sign-in-identifier">
        {needsDialCode && (
          <div id="mobile_container">
            <span id="country_code">+{country.dialCode}</span>
            <select
              aria-label="Country"
              value={country.code}
              onChange={(event) => onCountryChange(countryOf(event.target.value))}
            >
              {countries.map(({ code, name, dialCode }) => (
                <option key={code} value={code}>
                  {name} +{dialCode}
                </option>
              ))}
            </select>
          </div>
        )}
        <input
          id="mobile_email"
          ref={field}
          className="klvr-input"
          name="username"
          autoComplete="username"
          autoCapitalize="none"
          autoCorrect="off"
          spellCheck={false}
          value={value}
          aria-invalid={isRefused}
          aria-describedby="error_msg"
          // Numbers are written in groups, and iPhones copy them with unseen marks of their direction.
          // Neither they nor addresses hold any of it.
          onChange={(event) => onChange(event.target.value.replace(/[\s\p{Cf}]/gu, ""))}
        />
      </div>
    </div>
  );
}
