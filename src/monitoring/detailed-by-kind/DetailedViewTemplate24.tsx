import type { PageProps } from "@/data/access";
import { template24DetailedHeader, template24Things } from "../one-thing/kinds";
import { OneThingPage } from "../one-thing/OneThingPage";
import type { OneThingOptions } from "../one-thing/options";
import { GeneratorDetailedView } from "../pieces/generator-view/GeneratorDetailedView";
import { template24View } from "./views";

const options: OneThingOptions = {
  id: "dg_detailed_view",
  view: "detailed-view",
  things: template24Things,
  header: template24DetailedHeader,
};

/** One generator, with what it runs and produces. */
export const DetailedViewTemplate24 = (page: PageProps) => (
  <OneThingPage page={page} options={options}>
    {(subject) => <GeneratorDetailedView {...subject} optionsOf={template24View} />}
  </OneThingPage>
);
