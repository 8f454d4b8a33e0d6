import { isTabletOrDesk } from "@/data/screen";

/** Where kit components and pages start from. Pages copy what they change. */

export const activityPanelDefaults = { className: "", name_position: "block", threshold: 20 };

export const fuelTankDefaults = { tank_height: 130 };

export const classNameDefaults = { class_name: "" };

export const panelCardDefaults = { icons: [] as string[], class_name: "", tank_height: 130 };

/** What a flip counter holds until it gets its first value. */
export const flipClockConfig = "012050";

export const searchInputDefaults = {
  search_data: {
    placeholder: "Search here",
    size: "default" as const,
    enterButton: false,
    value: "",
    allowClear: true,
    // Decided once, as the application starts.
    style: { width: isTabletOrDesk() ? 500 : 300, marginBottom: "5px" },
  },
};
