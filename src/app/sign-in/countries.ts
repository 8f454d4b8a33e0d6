import { callingCode, countryNames } from "@/kit/controls/countries";

export interface Country {
  /** Two letters, as in "in". */
  code: string;
  name: string;
  dialCode: string;
}

/** On the islands of +1 people give all ten digits. */
export const countries: Country[] = countryNames().map(({ country, name }) => ({
  code: country,
  name,
  dialCode: callingCode(country).replace(/^1.+/, "1"),
}));

export const countryOf = (code: string) => countries.find((country) => country.code === code)!;
