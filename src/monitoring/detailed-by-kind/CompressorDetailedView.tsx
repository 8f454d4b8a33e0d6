import type { PageProps } from "@/data/access";
import { compressorHeader } from "../one-thing/kinds";
import { OneThingPage } from "../one-thing/OneThingPage";
import type { OneThingOptions } from "../one-thing/options";
import { GeneratorDetailedView } from "../pieces/generator-view/GeneratorDetailedView";
import { compressorView } from "./views";

const options: OneThingOptions = {
  id: "compressor_detailed_view",
  view: "detailed-view",
  header: compressorHeader,
};

/** One compressor: watched like a generator, but nobody starts or locks it from afar. */
export const CompressorDetailedView = (page: PageProps) => (
  <OneThingPage page={page} options={options}>
    {(subject) => <GeneratorDetailedView {...subject} optionsOf={compressorView} />}
  </OneThingPage>
);
