import { Component } from "react";
import { isPellmoraThing } from "@/data/categories";
import type { Thing, ThingCategory } from "@/data/records";
import { remember } from "@/data/remember";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { CardGrid } from "@/kit/lists/CardGrid";
import type { Answers } from "../on-sight";
import type { Asset } from "./shown-assets";
import type { AssetContext } from "./card-props";
import { buildListColumns } from "./columns";
import { GenericPanelCard } from "./GenericPanelCard";
import { PanelListTable } from "./PanelListTable";
import { PellmoraPanelCard } from "./PellmoraPanelCard";
import { realTimeKeysOf } from "./readings";
import { panelRecordOf, type AssetDetails, type PanelSources } from "./record";

interface Props {
  /** Those that pass the filters, in order; for a list, of one category. */
  assets: readonly Asset[];
  isList: boolean;
  sources: PanelSources;
  details: Answers<AssetDetails>;
  /** Air-quality indices by thing. */
  hourlyAqi: Partial<Record<number, number>>;
  context: AssetContext;
}

const CARD_HEIGHT = 330;
const PHONE = 576;

const hasPanel = ({ category }: Asset) => Object.keys(category.pages?.panel || {}).length > 0;

const keysByCategory = (
  things: readonly Thing[],
  categories: readonly ThingCategory[],
  vendor_id: number | undefined,
) => new Map(categories.map((category) => [category.id, realTimeKeysOf(category, things, vendor_id)]));

/** The things themselves: a card for each, or a line in the list of their category. */
export class Assets extends Component<Props> {
  private readonly keysByCategory = remember(keysByCategory);

  private keysOf(category: number) {
    const { totalData, vendor_id } = this.props.sources;
    const { things = [], things_categories = [] } = totalData;
    return this.keysByCategory(things, things_categories, vendor_id).get(category) ?? [];
  }

  private readonly recordOf = (asset: Asset) => {
    const { details, hourlyAqi, sources } = this.props;
    const { id, category } = asset.thing;
    return panelRecordOf(asset, this.keysOf(category), details[id], hourlyAqi[id], sources);
  };

  private readonly card = (asset: Asset) => {
    const { sources, context } = this.props;
    const isOfBrand = isPellmoraThing(asset.thing.category, sources.vendor_id);
    const Card = isOfBrand ? PellmoraPanelCard : GenericPanelCard;
    return <Card data={this.recordOf(asset)} context={context} />;
  };

  private list({ category }: Asset) {
    const { assets, context, sources } = this.props;
    const columns = buildListColumns({
      category,
      parameters: (sources.totalData.things ?? [])
        .filter((thing) => thing.category === category.id)
        .flatMap(({ parameters = [] }) => parameters),
      keys: this.keysOf(category.id),
      vendor_id: sources.vendor_id,
      context,
      isPhone: window.innerWidth < PHONE,
    });
    return <PanelListTable columns={columns} rows={assets.map(this.recordOf)} goToPage={context.goToPage} />;
  }

  override render() {
    const { assets, isList } = this.props;
    const shown = isList ? assets.filter(({ category }) => !category.no_list) : assets.filter(hasPanel);
    const [first] = shown;
    if (!first) return <NoDataComponent page_name="thing" text="No Data Found" />;
    if (isList) return this.list(first);
    return (
      <CardGrid label="Assets" items={shown} keyOf={({ thing }) => thing.id} cardHeight={CARD_HEIGHT}>
        {this.card}
      </CardGrid>
    );
  }
}
