import { isPellmoraThing } from "@/data/categories";
import { getAqiStatus } from "@/data/air-quality";
import { getParamDisplayName, getParamDisplayUnit } from "@/data/parameters";
import { ThingCategoryId, type ThingCategory, type ThingParameter } from "@/data/records";
import { AntSpin } from "@/kit/controls/AntSpin";
import type { TableProps } from "@/kit/controls/plain";
import { FormattedText } from "@/kit/text/FormattedText";
import { plainText } from "@/kit/text/markup";
import { AssetControls } from "../../../pieces/assets/AssetControls";
import { AssetName } from "./AssetName";
import { AssetPlace } from "./AssetPlace";
import type { AssetContext } from "./card-props";
import { ReadingValue } from "./Readings";
import type { PanelRecord } from "./record";
import { summaryEntriesOf, summaryTitle } from "./summaries";

type Columns = NonNullable<TableProps<PanelRecord>["columns"]>;

export interface ListColumns {
  category: ThingCategory;
  /** Of all the category's things, each once. */
  parameters: readonly ThingParameter[];
  /** Keys of the live values. */
  keys: readonly string[];
  vendor_id?: number;
  context: AssetContext;
  isPhone: boolean;
}

const Title = ({ name, unit }: { name: string; unit?: string }) => (
  <>
    <b>
      <FormattedText text={name} />
    </b>
    {unit && (
      <small className="column-unit">
        (<FormattedText text={unit} />)
      </small>
    )}
  </>
);

/** For comparing: some things send "m3" for "m³", "KWh" for "kWh", or another letter for the "µ". */
const comparableUnit = (unit = "") => plainText(unit).normalize("NFKC").toLowerCase();

/** What the list of a category shows of each thing. */
export function buildListColumns(listing: ListColumns): Columns {
  const { category, parameters, keys, vendor_id, context, isPhone } = listing;
  const isOfBrand = isPellmoraThing(category.id, vendor_id);
  const titleOf = ({ key, name, unit }: ThingParameter, withWords = (text: string) => text) => (
    <Title
      name={withWords(isOfBrand ? name : (getParamDisplayName(key, parameters) ?? name))}
      unit={isOfBrand ? unit : getParamDisplayUnit(unit)}
    />
  );
  const measured = (key: string) => parameters.find((parameter) => parameter.key === key);

  const columns: Columns = [
    {
      key: "thing_name",
      title: "Asset Name",
      fixed: isPhone ? undefined : "left",
      width: isPhone ? 220 : 300,
      render: (_, data) => (
        <AssetName data={data} context={context}>
          {data.asset.faults.map(({ key, name }) => (
            <p key={key} className="danger">
              <FormattedText text={name} />
            </p>
          ))}
          {category.is_thing_details &&
            data.header.thing_details
              .filter(({ key }) => key === "make" || key === "model")
              .map(({ key, name, value }) => (
                <p key={key} title={`${name}${value}`}>
                  {name}
                  {value}
                </p>
              ))}
        </AssetName>
      ),
    },
  ];
  if (category.status_options?.includes("Stopped")) {
    columns.push({
      key: "status",
      title: "Status",
      render: (_, data) => <AssetControls asset={data.asset} context={context} />,
    });
  }
  if (category.id === ThingCategoryId.generator) {
    columns.push({
      key: "health",
      title: "Health",
      width: 260,
      render: (_, data) => <AssetPlace data={data} />,
    });
  }
  for (const entry of summaryEntriesOf(category)) {
    const parameter = measured(entry.parameter);
    if (!parameter) continue;
    columns.push({
      key: `summary_${entry.parameter}`,
      title: titleOf(parameter, (name) => summaryTitle(entry, name)),
      align: "center",
      render: (_, { daily_data_loading, summary_params }) =>
        daily_data_loading ? (
          <AntSpin size="small" />
        ) : (
          (summary_params.find(({ key }) => key === entry.parameter)?.value ?? "-")
        ),
    });
  }
  for (const parameter of keys.flatMap((key) => measured(key) ?? [])) {
    columns.push({
      key: parameter.key,
      title: titleOf(parameter),
      align: "center",
      render: (_, { real_time_params }) => {
        const reading = real_time_params.find(({ key }) => key === parameter.key);
        if (!reading) return "-";
        // Another of the category may tell the same in another unit.
        const isInColumnsUnit = comparableUnit(reading.unit) === comparableUnit(parameter.unit);
        return (
          <>
            {reading.index !== undefined && Number(reading.value) > 0 && (
              <i className="aqi-swatch" style={{ background: getAqiStatus(reading.index).color }} />
            )}
            <ReadingValue reading={isInColumnsUnit ? { ...reading, unit: "" } : reading} />
          </>
        );
      },
    });
  }
  return columns;
}
