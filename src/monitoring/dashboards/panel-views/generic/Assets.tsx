import { Component, lazy, Suspense } from "react";
import { isPellmoraThing } from "@/data/categories";
import type { Thing, ThingCategory } from "@/data/records";
import { remember } from "@/data/remember";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { CardGrid } from "@/kit/lists/CardGrid";
import type { Answers } from "../on-sight";
import type { Asset } from "../../../pieces/assets/assets";
import type { AqiHour } from "../../../pieces/assets/hourly-aqi";
import type { AssetContext } from "./card-props";
import { GenericPanelCard } from "./GenericPanelCard";
import { PellmoraPanelCard } from "./PellmoraPanelCard";
import { realTimeKeysOf } from "../../../pieces/readings";
import { panelRecordOf, type AssetDetails, type PanelSources } from "./record";

interface Props {
  /** Those that pass the filters, in order; for a list, of one category. */
  assets: readonly Asset[];
  isList: boolean;
  sources: PanelSources;
  details: Answers<AssetDetails>;
  /** The newest hour's air, by thing. */
  newestAir: Partial<Record<number, AqiHour>>;
  context: AssetContext;
}

const CARD_HEIGHT = 330;

/** Tables are large, and the cards come first. */
const AssetList = lazy(async () => ({ default: (await import("./AssetList")).AssetList }));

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
    const { details, newestAir, sources } = this.props;
    const { id, category } = asset.thing;
    return panelRecordOf(asset, this.keysOf(category), details[id], newestAir[id], sources);
  };

  private readonly card = (asset: Asset) => {
    const { sources, context } = this.props;
    const isOfBrand = isPellmoraThing(asset.thing.category, sources.vendor_id);
    const Card = isOfBrand ? PellmoraPanelCard : GenericPanelCard;
    return <Card data={this.recordOf(asset)} context={context} />;
  };

  private list({ category }: Asset, shown: readonly Asset[]) {
    const { context, sources } = this.props;
    const things = sources.totalData.things ?? [];
    return (
      <Suspense fallback={<SkeletonRows count={2} />}>
        <AssetList
          category={category}
          parameters={things.flatMap((thing) =>
            thing.category === category.id ? (thing.parameters ?? []) : [],
          )}
          keys={this.keysOf(category.id)}
          vendor_id={sources.vendor_id}
          context={context}
          rows={shown.map(this.recordOf)}
        />
      </Suspense>
    );
  }

  override render() {
    const { assets, isList } = this.props;
    const shown = isList ? assets.filter(({ category }) => !category.no_list) : assets.filter(hasPanel);
    const [first] = shown;
    if (!first) return <NoDataComponent page_name="thing" text="No Data Found" />;
    if (isList) return this.list(first, shown);
    return (
      <CardGrid label="Assets" items={shown} keyOf={({ thing }) => thing.id} cardHeight={CARD_HEIGHT}>
        {this.card}
      </CardGrid>
    );
  }
}
