import { mdiTransmissionTower } from "@mdi/js";
import { isWiderThanPhone } from "@/data/screen";
import { ParameterWithValue, type ParameterValue } from "@/kit/figures/ParameterWithValue";
import { Sign } from "@/kit/icons/Sign";
import { tagTextOf } from "../../pieces/event-texts";
import { ActivitySection } from "../../pieces/generator-view/ActivitySection";
import type { Followed } from "../../pieces/generator-view/FollowedMachine";
import { GeneratorMobileSections } from "../../pieces/generator-view/GeneratorMobileSections";
import { unitsOf } from "../../pieces/generator-view/run-figures";
import { Section } from "../../pieces/generator-view/Section";
import { Tank } from "../../pieces/generator-view/Tank";
import { CardFigures } from "../../pieces/panel-card/CardFigures";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { faultyParamFunc } from "../../pieces/widgets/activity-fault/faults";
import { FaultStatusPanel } from "../../pieces/widgets/activity-fault/FaultStatusPanel";
import { plainTank } from "../views";
import { SiteTrends, type LastingChoice } from "./SiteTrends";
import { btsParamFunc, mainsParamFunc, panelDataFunc } from "./values";
import "../../pieces/generator-view/generator-view.css";
import "./cell-tower.css";

interface Props extends SubViewProps, LastingChoice {
  followed: Followed;
}

const tank = { ...plainTank, isFillUnrounded: true };
const activityOptions = { textOf: tagTextOf };
const config = { position: "inverted", display_style: "flex", className: "site-values" };

const listOf = (parameterData: ParameterValue[]) =>
  parameterData.length > 0 && <ParameterWithValue paramWithValue={{ parameterData, config }} />;

/** A cell tower's cabin, its mains and the generator that stands in for them. */
export function Site({ page, thing, row, digest, socket, followed, lastParam, onParam }: Props) {
  const { width } = followed;
  const isPhone = !isWiderThanPhone(width);
  const clock = { timezone: page.user_preferences.timezone };
  const common = { page, thing, socket, clock, units: unitsOf(thing, digest) };
  const mains = mainsParamFunc(thing, row.data);
  const generator = panelDataFunc(thing, row.data);
  const cabin = btsParamFunc(thing, row.data);
  const faults = faultyParamFunc(thing, row);

  const mainsDetails = (
    <Section className="site-mains" title="Mains Details" aside={<Sign path={mdiTransmissionTower} />}>
      <CardFigures figures={mains.tiles} />
      {!isPhone && listOf(mains.rows)}
    </Section>
  );
  const generatorDetails = (
    <Section className="site-generator" title="DG Details">
      <div className="site-generator-panel">
        <div>
          <Tank {...common} {...followed} row={row} options={tank} />
        </div>
        <CardFigures figures={generator.tiles} />
      </div>
      {!isPhone && listOf(generator.rows)}
    </Section>
  );
  const bts = (
    <Section className="site-bts" title="BTS Parameters">
      {cabin.length > 0 ? (
        <CardFigures figures={cabin} />
      ) : (
        <p className="site-nothing">No BTS Parameter Found</p>
      )}
    </Section>
  );
  const activity = <ActivitySection {...common} options={activityOptions} isPhone={isPhone} />;
  const faultList = (isPhone || faults.isConfigured) && (
    <div className="klvr-card generator-section generator-faults">
      <FaultStatusPanel faults={faults} />
    </div>
  );

  return isPhone ? (
    <div className="generator-view cell-tower">
      {mainsDetails}
      {generatorDetails}
      <GeneratorMobileSections
        sections={[
          { header: "BTS Parameter", content: bts },
          { header: "Mains Parameter", content: listOf(mains.rows) },
          { header: "DG Parameter", content: listOf(generator.rows) },
          { header: "Activity & Violation", content: activity },
          { header: "Fault Parameter", content: faultList },
        ]}
      />
    </div>
  ) : (
    <div className="generator-view cell-tower">
      <div className="site-supply">
        {bts}
        {mainsDetails}
      </div>
      {activity}
      {generatorDetails}
      {faultList}
      <SiteTrends {...common} width={width} lastParam={lastParam} onParam={onParam} />
    </div>
  );
}
