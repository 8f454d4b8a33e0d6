import { isInsidePhone } from "./bridge";
import { browserPhone } from "./browser";
import { containerPhone } from "./container";
import type { Phone } from "./phone";

export const phone: Phone = isInsidePhone() ? containerPhone() : browserPhone;
