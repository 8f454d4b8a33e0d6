import type { UserAccess } from "@/data/access";
import { once } from "es-toolkit";
import { applyBrandColour } from "@/kit/theme/brand";
import { survivePageTranslators } from "./translated-texts";

const beTranslatable = once(survivePageTranslators);

const productColour = "#ff8500";
const pellmoraColour = "#2497aa";
const emptyTitle = "\uFEFF";

/** The platform sends names with character references; they are text here, never markup. */
export function plainName(name: string): string {
  return new DOMParser().parseFromString(name, "text/html").documentElement.textContent ?? "";
}

function titleOf({ is_white_label, customizations }: Pick<UserAccess, "is_white_label" | "customizations">) {
  if (!is_white_label) return "KELVRA";
  return customizations?.portal_name ? plainName(customizations.portal_name) : emptyTitle;
}

function iconOf({ is_white_label, customizations }: Pick<UserAccess, "is_white_label" | "customizations">) {
  if (!is_white_label) return "./favicon.svg";
  return customizations?.favicon || "./white-label.svg";
}

/** The application speaks English; for other languages the web view may translate it. */
export function applyLanguage(language?: string | null) {
  const translate = (language || "en") !== "en";
  if (translate) beTranslatable();
  document.body.classList.toggle("translate", translate);
  document.body.classList.toggle("notranslate", !translate);
}

/** Colour, icon, title and language mark of the customer's portal. */
export function applyAppearance(record: UserAccess, isPellmora: boolean) {
  applyBrandColour(isPellmora ? pellmoraColour : productColour);
  document.querySelector("#favicon")?.setAttribute("href", iconOf(record));
  document.title = titleOf(record);
  applyLanguage(record.user_preferences?.language);
}
