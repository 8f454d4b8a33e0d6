import type { PageProps } from "@/data/access";
import { generatorThings, realTimeHeader } from "../one-thing/kinds";
import { OneThingPage } from "../one-thing/OneThingPage";
import type { OneThingOptions } from "../one-thing/options";
import { template17Tabs } from "./panels";
import { RealTimeTabs } from "./RealTimeTabs";

const options: OneThingOptions = {
  id: "real_time",
  view: "real-time",
  things: generatorThings,
  header: realTimeHeader,
  hasUserFormats: true,
};

/** One generator set with the dials that it has values for, and its remote control. */
export const RealTimeViewTemplate17 = (page: PageProps) => (
  <OneThingPage page={page} options={options}>
    {(subject) => <RealTimeTabs {...subject} options={template17Tabs} />}
  </OneThingPage>
);
