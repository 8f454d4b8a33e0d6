import type { PageProps } from "@/data/access";
import { generatorHeader, generatorThings } from "../one-thing/kinds";
import { OneThingPage } from "../one-thing/OneThingPage";
import type { OneThingOptions } from "../one-thing/options";
import { GeneratorDetailedView } from "../pieces/generator-view/GeneratorDetailedView";
import { template17View } from "./views";

const options: OneThingOptions = {
  id: "dg_detailed_view",
  view: "detailed-view",
  things: generatorThings,
  header: generatorHeader,
  hasUserFormats: true,
};

/** One generator, as the customer's plan shows it. */
export const DetailedViewTemplate17 = (page: PageProps) => (
  <OneThingPage page={page} options={options}>
    {(subject) => <GeneratorDetailedView {...subject} optionsOf={template17View} />}
  </OneThingPage>
);
