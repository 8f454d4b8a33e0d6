import { getParamDisplayUnit } from "@/data/parameters";
import { plainText } from "./markup";

/** A unit where markup can't stand. Its markup goes first, so that "m<sup>3</sup>" ends as "m³". */
export const plainUnit = (unit: string | null | undefined) => getParamDisplayUnit(plainText(unit ?? ""));
