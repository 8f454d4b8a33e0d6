import { FormattedText } from "@/kit/text/FormattedText";

const markup = (text: string) => <FormattedText text={text} />;

const averages = (title: string, key: string) => ({
  title,
  children: ["Avg", "Min", "Max"].map((name) => ({
    title: name,
    dataIndex: `${key}_${name.toLowerCase()}`,
    width: "8%",
    align: "center",
    render: markup,
  })),
});

const single = (title: string, dataIndex: string) => ({ title, dataIndex, width: "10%", render: markup });

const sampleRow = (_: unknown, hour: number) => ({
  key: String(hour + 1),
  date_time: `12 Mar 2024, ${String(hour).padStart(2, "0")}:00`,
  pm2_5_avg: String(32 + hour),
  pm2_5_min: String(21 + hour),
  pm2_5_max: String(48 + hour),
  pm10_avg: String(64 + hour),
  pm10_min: String(50 + hour),
  pm10_max: String(91 + hour),
  so2: String(12 + hour),
  no2: String(100 - hour * 7),
  humidity: `${58 - hour} %`,
});
type SampleRow = ReturnType<typeof sampleRow>;

/** Where report pages start from. They copy it, write the total, and put their own columns and rows beside it. */
export const reportTableDefaults = {
  table_data: {
    config: {
      pagination_data: {
        size: "small",
        total: 500,
        pageSizeOptions: ["10", "20", "30", "40", "50", "60"],
        pageSize: 30,
        showSizeChanger: true,
        showQuickJumper: true,
        hideOnSinglePage: false,
        paginationPosition: "right",
      },
      bordered: true,
      size: "default",
      title: undefined,
      showHeader: true,
      rowSelect: false,
      scroll: { y: "calc(100vh - 195px)" },
      loading: false,
      hasData: true,
      locale: {
        filterTitle: "Select Filter",
        filterConfirm: "Ok",
        filterReset: "Reset",
        emptyText: "No Data",
      },
    },
    head_data: [
      { title: "Date & Time", dataIndex: "date_time", width: "15%", render: markup },
      averages("PM<sub>2.5</sub>", "pm2_5"),
      averages("PM<sub>10</sub>", "pm10"),
      {
        ...single("SO<sub>2</sub>", "so2"),
        sorter: (one: SampleRow, other: SampleRow) => Number(one.so2) - Number(other.so2),
      },
      {
        ...single("NO<sub>2</sub>", "no2"),
        sorter: (one: SampleRow, other: SampleRow) => one.no2.length - other.no2.length,
      },
      single("Humidity", "humidity"),
    ],
    row_data: Array.from({ length: 13 }, sampleRow),
  },
};
