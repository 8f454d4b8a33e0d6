type Value = string | number;

interface Option {
  name: string;
  value?: Value;
  key?: string;
}

interface Branch {
  title: string;
  value: string;
  key: string;
  children?: Branch[];
}

interface Field<Config = undefined, Choice = Option> {
  config: Config;
  data: { defaultValue: Value | Value[]; options: Choice[] };
}

const branch = (number: number): Branch => ({
  title: `Category ${number}`,
  value: `0-${number}`,
  key: `0-${number}`,
  children: [1, 2].map((child) => ({
    title: `Category ${number}.${child}`,
    value: `0-${number}-${child}`,
    key: `0-${number}-${child}`,
  })),
});

const intervals = (): Option[] => [
  { name: "15 Minutes", value: "900" },
  { name: "1 Hour", value: "3600" },
  { name: "24 Hours", value: "86400" },
];

const field = <Config, Choice = Option>(
  config: Config,
  defaultValue: Value | Value[],
  options: Choice[],
): Field<Config, Choice> => ({ config, data: { defaultValue, options } });

/** The fields of the report forms. Pages copy the record and fill the copy. */
export const reportSelectDefaults = {
  CategoryTreeSelectData: field(
    {
      searchPlaceholder: "Select Category",
      allowClear: false,
      treeCheckable: true,
      showCheckedStrategy: "SHOW_PARENT" as const,
      dropdownClassName: "",
      treeNodeFilterProp: "title",
      treeDefaultExpandAll: true,
      size: "default" as const,
      showSearch: true,
      maxTagCount: 5,
      disabled: false,
    },
    [],
    [branch(1), branch(2)],
  ),
  thingSelectData: field({ mode: "multiple" as const }, ["900"], intervals()),
  avgIntervalSelectData: field({ mode: "single" as const }, "900", intervals()),
  viewTypeCheckboxData: field(
    undefined,
    ["grid", "graph"],
    [
      { name: "Grid", value: "grid" },
      { name: "Graph", value: "graph" },
    ],
  ),
  graphViewSelect: field(
    { mode: "single" as const },
    ["different"],
    [
      { name: "All parameters in one graph", value: "one" },
      { name: "Different parameters in different graphs", value: "different" },
    ],
  ),
  parameterCheckboxData: field(
    undefined,
    ["grid", "graph"],
    [
      { name: "Grid", key: "grid" },
      { name: "Graph", key: "graph" },
    ],
  ),
  reportTypeRadioData: field(undefined, "average", [
    { name: "Raw", value: "raw" },
    { name: "Average", value: "average" },
    { name: "Cumulative", value: "cumulative" },
  ]),
  convertionTypeRadioData: field({ show: false }, "usepa", [
    { name: "USEPA", value: "usepa" },
    { name: "NAQI", value: "naqi" },
  ]),
  rangePicker: {
    config: {
      className: "calendar-icon",
      allowClear: false,
      placeholder: ["From", "To"] as [string, string],
      size: "default" as const,
      /** The plan's limit counts. */
      disabledDate: true,
      ranges: true,
      separator: " To ",
      format: "DD-MM-YYYY",
    },
    data: { defaultValue: [] as string[] },
  },
};
