import { settings } from "@/data/settings";

/** The central pollution board's categories, each with the address that hears of it. */
export const boardCategories = new Map(
  settings.BOARD_CATEGORIES.split(";")
    .filter(Boolean)
    .map((entry) => {
      const [name = "", email = ""] = entry.split("=");
      return [name.trim(), email.trim()];
    }),
);
